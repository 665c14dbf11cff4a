import { spawn } from 'node:child_process';
import { createInterface } from 'node:readline';
import { execa } from 'execa';
import type { Messages } from './messages';
import type { Commands } from './native/main';

// Starts the program that runs the app: the phones' own engine, or Node.

/** Writes a value as code on a single line, as the engine reads line by line. */
const literal = (value: unknown) =>
  JSON.stringify(value).replaceAll('\u2028', '\\u2028').replaceAll('\u2029', '\\u2029');

/** CPU time of a process in seconds. */
const cpuTimeOf = async (id = 0) => {
  const { stdout = '' } = await execa('ps', ['-o', 'time=', '-p', String(id)], { reject: false });
  return stdout.split(':').reduce((sum, part) => sum * 60 + Number(part), 0);
};

/** Seconds of CPU time without output, after which an infinite loop is assumed. */
const maxCpuTime = 60;
/** Seconds without output and CPU time, after which the engine counts as stuck. */
const maxIdleTime = 120;
const checkInterval = 5;

export type Listeners = { [Kind in Exclude<keyof Messages, 'answer'>]: (message: Messages[Kind]) => void };

export const startEngine = (locale: string) => {
  const program = process.env.PHONE_ENGINE;
  // Without these options, the engine prints a prompt for each line.
  const [file, ...options] = program
    ? [program, '-prompt', '', '-prompt2', '']
    : [process.execPath, 'phone/node.mjs'];
  const env = { ...process.env, LC_ALL: locale.replace('-', '_') };
  const engine = spawn(file, options, { env, stdio: ['pipe', 'pipe', 'inherit'] });
  const run = (code: string) => engine.stdin.write(`${code}\n`);

  // Writing to a stopped engine is not an error.
  engine.stdin.on('error', () => undefined);
  const output = createInterface({ input: engine.stdout });

  interface PendingCall {
    resolve: (value: never) => void;
    reject: (error: Error) => void;
  }
  let lastId = 0;
  const pendingCalls = new Map<number, PendingCall>();
  const rejectCalls = (reason: string) => {
    for (const { reject } of pendingCalls.values()) reject(new Error(reason));
  };

  /** The engine has printed something since the last check. */
  let hasOutput = true;
  let cpuTimeAtLastOutput: number | undefined;
  let lastCpuTime = 0;
  let idleTime = 0;
  const watch = setInterval(async () => {
    const isFine = hasOutput || !pendingCalls.size;
    hasOutput = false;
    if (isFine) {
      cpuTimeAtLastOutput = undefined;
      idleTime = 0;
      return;
    }
    const cpuTime = await cpuTimeOf(engine.pid);
    cpuTimeAtLastOutput ??= cpuTime;
    idleTime = cpuTime > lastCpuTime ? 0 : idleTime + checkInterval;
    lastCpuTime = cpuTime;
    if (cpuTime - cpuTimeAtLastOutput > maxCpuTime || idleTime > maxIdleTime)
      rejectCalls('The engine hangs.');
  }, checkInterval * 1000);
  output.on('line', () => {
    hasOutput = true;
  });
  engine.on('exit', (code, signal) => {
    clearInterval(watch);
    rejectCalls(`The engine has ended: ${signal ?? code}`);
  });
  // `phone` is defined in `native/main.ts` and expects JSON. It sends no result for id 0.
  const command = (id: number, name: string, values: unknown[]) =>
    run(`phone(${literal(JSON.stringify([id, name, values]))})`);

  return {
    /** Runs a script of any number of lines. */
    evaluate: (script: string) => run(`(0, eval)(${literal(script)}); undefined`),
    /** Sets a global variable. */
    define: (name: string, value: unknown) => run(`${name} = ${literal(value)}; undefined`),
    /** Runs a command without waiting for its result. */
    notify: <Name extends keyof Commands>(name: Name, ...values: Parameters<Commands[Name]>) =>
      command(0, name, values),
    /** Runs a command and returns its result. */
    call: async <Name extends keyof Commands>(name: Name, ...values: Parameters<Commands[Name]>) => {
      const id = ++lastId;
      try {
        return await new Promise<ReturnType<Commands[Name]>>((resolve, reject) => {
          if (engine.exitCode !== null || engine.signalCode) reject(new Error('The engine has ended.'));
          pendingCalls.set(id, { resolve, reject });
          command(id, name, values);
        });
      } finally {
        pendingCalls.delete(id);
      }
    },
    /** `onOther` receives lines that are no messages, such as errors of the engine. */
    listen: (listeners: Listeners, onOther: (line: string) => void) =>
      output.on('line', (line) => {
        const start = line.indexOf('\u0001');
        // Messages start with this control character. The engine also prints the result of each line.
        if (start < 0) return /^\s*(undefined)?$/.test(line) ? undefined : onOther(line);
        const [kind, message] = JSON.parse(line.slice(start + 1));
        if (kind === 'answer') pendingCalls.get(message.id)?.resolve(message.value as never);
        else listeners[kind as keyof Listeners](message as never);
      }),
    stop: () => {
      // The last line may be incomplete.
      output.removeAllListeners('line');
      engine.kill();
    },
  };
};
export type Engine = ReturnType<typeof startEngine>;
