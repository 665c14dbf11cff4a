import { useEffect, useState } from 'react';
import { LocalStorage } from '@/network/store/LocalStorage';
import { type CmcInfo, getCmcInfo } from './coinCapRequests';

const storageKey = 'KEY_CMC_CACHE';
const freshFor = 300_000;

type Update = (change: (last: CmcInfo | undefined) => CmcInfo | undefined) => void;

/** What was known when the app last ran, until there is news. */
const showStored = (update: Update) => {
  const reading = LocalStorage.getObject<CmcInfo>(storageKey).subscribe((stored) =>
    update((last) => last ?? stored),
  );
  return () => reading.unsubscribe();
};

/** Asks the service, unless it has answered its owner a moment ago. */
const createRefresh = () => {
  let answeredAt = Number.NEGATIVE_INFINITY;
  return (update: Update) => {
    if (Date.now() - answeredAt < freshFor) return undefined;
    const request = getCmcInfo().subscribe({
      next: (info) => {
        if (!info) return;
        answeredAt = Date.now();
        update(() => info);
        LocalStorage.setObject(storageKey, info);
      },
      // What is known stays.
      error: () => {},
    });
    return () => request.unsubscribe();
  };
};

/** What all coins are worth together, asked for anew when `active` turns on. */
export default function useCmcInfo(active: boolean): CmcInfo | undefined {
  const [info, setInfo] = useState<CmcInfo>();
  const [refresh] = useState(createRefresh);
  useEffect(() => showStored(setInfo), []);
  useEffect(() => (active ? refresh(setInfo) : undefined), [active, refresh]);
  return info;
}
