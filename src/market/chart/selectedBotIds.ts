import { useState } from 'react';
import { createLiveValue } from '@/base/store/liveValue';
import { StorageUtils } from '@/network/store/StorageUtils';

interface Owner {
  userId?: string;
  isFuture: boolean;
}

const keyOf = (first: string, second: string, { userId, isFuture }: Owner) =>
  `uid_${userId || 'guest'}_${isFuture ? 'future' : 'spot'}_${first}_${second}_showing_bots`;

const read = (key: string): string[] | undefined => {
  const stored = StorageUtils.getObject<unknown>(key);
  return Array.isArray(stored) ? stored.map(String) : undefined;
};

/** The bots whose orders the user wants to see on a pair's chart; nothing before the first choice. */
export const getSelectedBotIds = (first: string, second: string, owner: Owner) =>
  read(keyOf(first, second, owner));

export const setSelectedBotIds = (first: string, second: string, ids: string[], owner: Owner) =>
  StorageUtils.setObject(keyOf(first, second, owner), ids);

/** Counts the choices, so that a chart hears of what was chosen in its settings. */
const choices = createLiveValue(0);
const useChoices = choices.use;

/** The same for a view, with the ways to change it and to read it again. Without a list it is as before the first choice. */
export const useSelectedBotIds = (first: string, second: string, owner: Owner) => {
  const key = keyOf(first, second, owner);
  const count = useChoices();
  const [known, setKnown] = useState(() => ({ key, count, ids: getSelectedBotIds(first, second, owner) }));
  const reload = () => setKnown({ key, count, ids: getSelectedBotIds(first, second, owner) });
  if (known.key !== key || known.count !== count) reload();
  const set = (ids?: string[]) => {
    if (ids) setSelectedBotIds(first, second, ids, owner);
    else StorageUtils.remove(key);
    choices.set(choices.get() + 1);
  };
  return [known.ids, set, reload] as const;
};
