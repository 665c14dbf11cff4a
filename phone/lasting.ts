import type { Phone } from './phone';

/** Seconds of the phone: who asks servers in vain tries for so long before they say so. */
const waitLimit = 10;

/** What is found again and again: sheets and menus first move to their places, and some wait for what they show. */
export const lasting = async (phone: Phone, find: () => Promise<string[]>) => {
  let found = await find();
  for (let seconds = 0; found.length && seconds < waitLimit; seconds++) {
    await phone.pass(1000);
    found = await find();
  }
  return found;
};
