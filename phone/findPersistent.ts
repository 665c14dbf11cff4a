import type { Phone } from './phone';

/** Seconds of the phone's time. The app retries failed requests for this long before it shows an error. */
const waitLimit = 10;

/** Returns what is still found after the wait: sheets and menus move first, and some content loads late. */
export const findPersistent = async (phone: Phone, find: () => Promise<string[]>) => {
  let found = await find();
  for (let seconds = 0; found.length && seconds < waitLimit; seconds++) {
    await phone.advance(1000);
    found = await find();
  }
  return found;
};
