import type { Phone } from './phone';

/** What is found again and again: sheets and menus first move to their places, and some wait for what they show. */
export const lasting = async (phone: Phone, find: () => Promise<string[]>) => {
  let found = await find();
  for (let tries = 0; found.length && tries < 10; tries++) {
    await phone.settle();
    found = await find();
  }
  return found;
};
