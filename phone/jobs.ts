import { fork } from 'node:child_process';
import type { Fault, Faults } from './faults';

// Long checks are split into jobs. Each has a process, a phone and an exchange to itself: what it finds doesn't depend on the
// others, on how many run at a time, nor on how fast they are.

/** A script, and the part of the work that it does. */
export type Job = readonly [script: string, part: string];

/** What a job reports: faults as it finds them, and at the end how much it has done. */
export type Report = { fault: Fault } | { done: Readonly<Record<string, number>> };

/** Runs all jobs, so many at a time, and adds up what they have done. */
export const runJobs = async (jobs: readonly Job[], maxRunning: number, { add }: Pick<Faults, 'add'>) => {
  const sums = new Map<string, number>();
  const run = ([script, part]: Job) =>
    new Promise<void>((resolve) => {
      const start = Date.now();
      const child = fork(script, [part]);
      let isDone = false;
      child.on('message', (report: Report) => {
        if ('fault' in report) return add(report.fault);
        isDone = true;
        for (const [name, count] of Object.entries(report.done))
          sums.set(name, (sums.get(name) ?? 0) + count);
      });
      child.on('exit', (code, signal) => {
        if (!isDone) add({ page: `${script} ${part}`, text: `has ended too soon: ${signal ?? code}` });
        if (process.env.VERBOSE)
          console.log(`  ${script} ${part}: ${Math.round((Date.now() - start) / 1000)} s`);
        resolve();
      });
    });
  const waiting = [...jobs];
  const work = async () => {
    for (let job = waiting.shift(); job; job = waiting.shift()) await run(job);
  };
  await Promise.all(Array.from({ length: maxRunning }, work));
  return [...sums].map(([name, count]) => `${count} ${name}`).join(', ');
};

const send = (report: Report) => void process.send?.(report);

/** For the script of a job: without a parent to report to, it ends. */
export const startJob = () => {
  process.on('disconnect', () => process.exit());
  const faults: Pick<Faults, 'add'> = { add: (fault) => send({ fault }) };
  return {
    part: process.argv[2] ?? '',
    faults,
    end: (done: Readonly<Record<string, number>>) => {
      send({ done });
      process.disconnect();
    },
  };
};
