import type { Bundle } from './bundle';
import type { PhoneKind } from './describePhone';

export interface Fault {
  /** The page, and the steps to it. */
  page: string;
  text: string;
  stack?: string;
  /** Command that finds the fault again. */
  command?: string;
}

/**
 * Returns the command that runs steps on a phone of this kind, as listed in `phone/main.ts`. `variant`: how the sandbox responds.
 */
export const commandOf = (
  { isIPhone, screen }: Pick<PhoneKind, 'isIPhone' | 'screen'>,
  steps: readonly string[],
  variant?: string,
) =>
  [
    ...(isIPhone ? ['NUMBERS=ios'] : []),
    ...(screen ? [`SCREEN=${screen.width}x${screen.height}`] : []),
    ...(variant ? [`RESPONSES=${variant}`] : []),
    'npm run phone --',
    ...steps.map((step) => (/^[\w.:-]+$/.test(step) ? step : `'${step.replaceAll("'", String.raw`'\''`)}'`)),
  ].join(' ');

/** Prints each fault once, with its places in the source code and the command that finds it again. */
export const createFaults = ({ placesOf }: Bundle) => {
  const known = new Set<string>();
  let last = Promise.resolve();
  const print = async ({ page, text, stack = '', command }: Fault) => {
    const places = (await placesOf(stack)).map((place) => `\n    ${place}`);
    const fault = `${text}${places.join('')}`;
    if (!known.has(fault))
      console.log(`✗ ${page}: ${fault}${command ? `\n    To reproduce: ${command}` : ''}`);
    known.add(fault);
  };
  return {
    add: (fault: Fault) => {
      last = last.then(() => print(fault));
    },
    /** Number of different faults so far. */
    count: async () => {
      await last;
      return known.size;
    },
  };
};
export type Faults = ReturnType<typeof createFaults>;
