import type { Bundle } from './bundle';

export interface Fault {
  /** The page, and the steps to it. */
  page: string;
  text: string;
  stack?: string;
}

/** Prints each fault once, with its places in the source code. */
export const createFaults = ({ placesOf }: Bundle) => {
  const known = new Set<string>();
  let last = Promise.resolve();
  const print = async ({ page, text, stack = '' }: Fault) => {
    const places = (await placesOf(stack)).map((place) => `\n    ${place}`);
    const fault = `${text}${places.join('')}`;
    if (!known.has(fault)) console.log(`✗ ${page}: ${fault}`);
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
