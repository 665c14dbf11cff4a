import type { Bundle } from './bundle';

export interface Fault {
  /** Where the user was. */
  page: string;
  text: string;
  stack?: string;
}

/** Tells each fault once, with its places in the sources. */
export const createFaults = ({ placesOf }: Bundle) => {
  const known = new Set<string>();
  let last = Promise.resolve();
  const tell = async ({ page, text, stack = '' }: Fault) => {
    const places = (await placesOf(stack)).map((place) => `\n    ${place}`);
    const fault = `${text}${places.join('')}`;
    if (!known.has(fault)) console.log(`✗ ${page}: ${fault}`);
    known.add(fault);
  };
  return {
    add: (fault: Fault) => {
      last = last.then(() => tell(fault));
    },
    /** How many there were. */
    count: async () => {
      await last;
      return known.size;
    },
  };
};
export type Faults = ReturnType<typeof createFaults>;
