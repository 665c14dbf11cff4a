import { createLiveValue } from '@/base/store/liveValue';

/** Most connections are back before anybody could read that they were gone. */
const grace = 5000;

const silent = createLiveValue<ReadonlySet<string>>(new Set());
const useSilent = silent.use;
const timers = new Map<string, ReturnType<typeof setTimeout>>();

/** Takes note that a connection delivers, or that it should and does not. */
export const noteConnection = (name: string, isFine: boolean) => {
  if (!isFine) {
    const tell = () => silent.set(new Set([...silent.get(), name]));
    if (!timers.has(name)) timers.set(name, setTimeout(tell, grace));
    return;
  }
  clearTimeout(timers.get(name));
  timers.delete(name);
  if (silent.get().has(name)) silent.set(new Set([...silent.get()].filter((other) => other !== name)));
};

/** Whether the prices on screen are those of now: false once their server has been silent for some seconds. */
export const useArePricesLive = (): boolean => useSilent().size === 0;
