import { fork } from 'node:child_process';
import { commandOf, type Fault, type Faults } from './faults';

// Runs long checks in parallel: "forms" completes the forms of the app's areas, "tours" opens all pages and presses their buttons.
// Each job has its own process, phone and exchange, so its results don't depend on the others.

const scripts = { forms: 'phone/flows/tryForms.ts', tours: 'phone/tours/tour.ts' };

/** A part of these checks, as in `npm run phone -- forms earn` or `npm run phone -- tours 3`. */
export type Job = readonly [group: keyof typeof scripts, part: string];

/** Messages of a job: each fault, and at the end the number of checked items. */
export type Report = { fault: Fault } | { done: Readonly<Record<string, number>> };

/** Runs all jobs, `maxRunning` at a time, and returns the total numbers of checked items. */
export const runJobs = async (jobs: readonly Job[], maxRunning: number, { add }: Pick<Faults, 'add'>) => {
  const sums = new Map<string, number>();
  const run = ([group, part]: Job) =>
    new Promise<void>((resolve) => {
      const start = Date.now();
      const child = fork(scripts[group], [part]);
      let isDone = false;
      child.on('message', (report: Report) => {
        if ('fault' in report) return add(report.fault);
        isDone = true;
        for (const [name, count] of Object.entries(report.done))
          sums.set(name, (sums.get(name) ?? 0) + count);
      });
      child.on('exit', (code, signal) => {
        if (!isDone)
          add({
            page: `${group} ${part}`,
            text: `has ended too soon: ${signal ?? code}`,
            // Only omits NUMBERS=ios from the command: the scripts of jobs choose the kinds of their phones themselves.
            command: commandOf({ isIPhone: false }, [group, part]),
          });
        if (process.env.VERBOSE)
          console.log(`  ${group} ${part}: ${Math.round((Date.now() - start) / 1000)} s`);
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

/** Called by the script of a job. Ends it together with its parent process. */
export const startJob = () => {
  process.on('disconnect', () => process.exit());
  const faults: Pick<Faults, 'add'> = { add: (fault) => send({ fault }) };
  return {
    part: process.argv[2] ?? '',
    faults,
    /** Sends the numbers, and ends the process. */
    end: (done: Readonly<Record<string, number>>) => {
      send({ done });
      process.disconnect();
    },
  };
};
