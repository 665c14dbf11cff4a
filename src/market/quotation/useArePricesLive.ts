import { createLiveValue } from '@/base/store/liveValue';

/** Milliseconds without data before prices count as outdated. Most connections recover sooner. */
const maxSilence = 4500;

const createNameSet = () => {
  const { get, set, use } = createLiveValue<ReadonlySet<string>>(new Set());
  const setIncluded = (name: string, isIncluded: boolean) => {
    if (get().has(name) === isIncluded) return;
    const others = [...get()].filter((includedName) => includedName !== name);
    set(new Set(isIncluded ? [...others, name] : others));
  };
  return { setIncluded, use };
};

const silentConnections = createNameSet();
const useSilentConnections = silentConnections.use;
/** Connections with subscriptions. */
const usedConnections = createNameSet();
const useUsedConnections = usedConnections.use;
/** Timers by connection. They are kept after they have fired, until the connection delivers again. */
const timers = new Map<string, ReturnType<typeof setTimeout>>();

/** Records whether a connection delivers data. `silentFor`: milliseconds since its last message. */
export const recordDelivery = (name: string, state: 'delivering' | 'silent', silentFor = 0) => {
  if (state === 'silent') {
    if (!timers.has(name))
      timers.set(
        name,
        setTimeout(() => silentConnections.setIncluded(name, true), maxSilence - silentFor),
      );
    return;
  }
  clearTimeout(timers.get(name));
  timers.delete(name);
  silentConnections.setIncluded(name, false);
};

/** Records whether a connection has subscriptions. Others may be silent. */
export const recordConnectionUse = usedConnections.setIncluded;

/** Whether displayed prices are current. False if a connection in use has been silent for some seconds. */
export const useArePricesLive = (): boolean => {
  const used = useUsedConnections();
  return ![...useSilentConnections()].some((name) => used.has(name));
};
