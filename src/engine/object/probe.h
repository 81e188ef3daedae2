#pragma once
#include <ctime>
#include <cstdio>
struct Probe { static inline double sums[16]; static inline int counts[16]; static inline bool on=false; int i; double t; static double now(int c=CLOCK_THREAD_CPUTIME_ID){ timespec x; clock_gettime(c,&x); return x.tv_sec*1e3+x.tv_nsec/1e6;} Probe(int k):i(k),t(now()){} ~Probe(){ if(on){sums[i]+=now()-t; counts[i]++;} }
 static void print(){ const char* names[]={"new texture","write texture","letter mask","findPicture new","hang","read picture","work(all threads)","glyphPicture","model","step","writeDown","open","finish wait"}; for(int i=0;i<13;i++) if(counts[i]) fprintf(stdout,"   %-14s %4d  %.2f ms\n",names[i],counts[i],sums[i]); } };
