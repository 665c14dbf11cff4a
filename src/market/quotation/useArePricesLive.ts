import { createLiveValue } from '@/base/store/liveValue';

/** Most connections are back before anybody could read that they were gone. */
const grace = 4500;

const createNames = () => {
  const { get, set, use } = createLiveValue<ReadonlySet<string>>(new Set());
  const put = (name: string, isIn: boolean) => {
    if (get().has(name) === isIn) return;
    const others = [...get()].filter((other) => other !== name);
    set(new Set(isIn ? [...others, name] : others));
  };
  return { put, use };
};

const silent = createNames();
const useSilent = silent.use;
/** Connections from which somebody wants something. */
const wanted = createNames();
const useWanted = wanted.use;
const timers = new Map<string, ReturnType<typeof setTimeout>>();

/** Takes note that a connection delivers, or that it should and has not done so for some milliseconds. */
export const noteConnection = (name: string, isFine: boolean, silentFor = 0) => {
  if (!isFine) {
    if (!timers.has(name))
      timers.set(
        name,
        setTimeout(() => silent.put(name, true), grace - silentFor),
      );
    return;
  }
  clearTimeout(timers.get(name));
  timers.delete(name);
  silent.put(name, false);
};

/** Takes note whether anything is asked of a connection: nobody misses the others. */
export const noteWish = wanted.put;

/** Whether the prices on screen are those of now: false once their server has been silent for some seconds. */
export const useArePricesLive = (): boolean => {
  const asked = useWanted();
  return ![...useSilent()].some((name) => asked.has(name));
};
