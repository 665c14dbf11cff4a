import type { Phone } from './phone';

/** Seconds of the phone's time. The app retries failed requests for this long before it shows an error. */
const waitLimit = 10;

/** Returns the faults that `find` still reports after the wait: until then, sheets can be moving, and content loading. */
export const findPersistent = async (phone: Phone, find: () => Promise<string[]>) => {
  let found = await find();
  for (let seconds = 0; found.length && seconds < waitLimit; seconds++) {
    await phone.advance(1000);
    found = await find();
  }
  return found;
};
