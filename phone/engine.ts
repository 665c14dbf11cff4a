import { spawn } from 'node:child_process';
import { createInterface } from 'node:readline';
import type { Messages } from './messages';
import type { Commands } from './native/main';

// The program that runs the app: the phones' own engine, or Node.

/** A value as code on one line: the engine reads no other. */
const literal = (value: unknown) =>
  JSON.stringify(value).replaceAll('\u2028', '\\u2028').replaceAll('\u2029', '\\u2029');

/** Longer than any work on a slow machine. */
const patience = 120_000;

export type Listeners = { [Kind in Exclude<keyof Messages, 'answer'>]: (message: Messages[Kind]) => void };

export const startEngine = (locale: string) => {
  const program = process.env.PHONE_ENGINE;
  const [file, ...options] = program
    ? [program, '-prompt', '', '-prompt2', '']
    : [process.execPath, 'phone/node.mjs'];
  const env = { ...process.env, LC_ALL: locale.replace('-', '_') };
  const engine = spawn(file, options, { env, stdio: ['pipe', 'pipe', 'inherit'] });
  const run = (code: string) => engine.stdin.write(`${code}\n`);

  // What comes after its end has nobody to hear it.
  engine.stdin.on('error', () => undefined);
  const output = createInterface({ input: engine.stdout });

  interface Question {
    resolve: (value: never) => void;
    reject: (error: Error) => void;
  }
  let lastId = 0;
  const questions = new Map<number, Question>();
  engine.on('exit', (code, signal) => {
    for (const { reject } of questions.values()) reject(new Error(`The engine has ended: ${signal ?? code}`));
  });
  const command = (id: number, name: string, values: unknown[]) =>
    run(`phone(${literal(JSON.stringify([id, name, values]))})`);

  return {
    /** Runs a script, which may have many lines. */
    evaluate: (script: string) => run(`(0, eval)(${literal(script)}); undefined`),
    define: (name: string, value: unknown) => run(`${name} = ${literal(value)}; undefined`),
    tell: <Name extends keyof Commands>(name: Name, ...values: Parameters<Commands[Name]>) =>
      command(0, name, values),
    ask: async <Name extends keyof Commands>(name: Name, ...values: Parameters<Commands[Name]>) => {
      const id = ++lastId;
      let end: NodeJS.Timeout | undefined;
      try {
        return await new Promise<ReturnType<Commands[Name]>>((resolve, reject) => {
          if (engine.exitCode !== null || engine.signalCode) reject(new Error('The engine has ended.'));
          questions.set(id, { resolve, reject });
          end = setTimeout(() => reject(new Error('The engine hangs.')), patience);
          command(id, name, values);
        });
      } finally {
        clearTimeout(end);
        questions.delete(id);
      }
    },
    listen: (listeners: Listeners, onOther: (line: string) => void) =>
      output.on('line', (line) => {
        const start = line.indexOf('\u0001');
        // The engine also prints what each line has returned.
        if (start < 0) return /^\s*(undefined)?$/.test(line) ? undefined : onOther(line);
        const [kind, message] = JSON.parse(line.slice(start + 1));
        if (kind === 'answer') questions.get(message.id)?.resolve(message.value as never);
        else listeners[kind as keyof Listeners](message as never);
      }),
    stop: () => {
      // Its last line may be half a line.
      output.removeAllListeners('line');
      engine.kill();
    },
  };
};
export type Engine = ReturnType<typeof startEngine>;
