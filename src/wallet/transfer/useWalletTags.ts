import { forkJoin, map } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';
import { toOptionalText, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { Constants } from '@/platform/build/constants';
import { getActivity } from './getActivity';

interface WalletTag {
  /** Payment method. */
  type: string;
  id: string;
  text: string;
}
/** By type and id: "1" for new tags, "0" for those that the user has seen. */
type TagStates = Partial<Record<string, Record<string, '0' | '1'>>>;

const storageKey = 'WALLET_TAGS_CONFIG';
const readStored = () =>
  LocalStorage.getObject<{ value?: TagStates }>(storageKey).pipe(
    map((storedStates) => storedStates?.value ?? {}),
  );
const store = (value: TagStates) => LocalStorage.set(storageKey, JSON.stringify({ value }));

/**
 * Returns the visible tags, and the state to store. Of each type, only the last tag in the list counts. Tags that are no longer
 * listed are removed from the state.
 */
const selectVisibleTags = (tags: readonly WalletTag[], storedStates: TagStates) => {
  const visible: Partial<Record<string, WalletTag>> = {};
  const tagStates: TagStates = {};
  for (const tag of tags) {
    const state = storedStates[tag.type]?.[tag.id] === '0' ? '0' : '1';
    tagStates[tag.type] = { [tag.id]: state };
    visible[tag.type] = state === '1' ? tag : undefined;
  }
  return { visible, tagStates };
};

const tags = {
  key: ['wallet', 'tags'],
  queryFn: () =>
    forkJoin([getActivity(), readStored()]).pipe(
      map(([activity, storedStates]) => {
        const currentTags = toRecordList(toRecordOrEmpty(activity).list).map(({ type, id, text }) => ({
          type: String(type),
          id: String(id),
          text: toOptionalText(text) ?? '',
        }));
        const { visible, tagStates } = selectVisibleTags(currentTags, storedStates);
        store(tagStates);
        return visible;
      }),
    ),
};

/** Badges for new payment methods, hidden once the user has seen them. */
export const useWalletTags = () => {
  // Dunra is another edition of the app.
  const { data } = useQuery({ ...tags, enabled: !Constants.isDunra });
  return {
    /** The visible tag of each payment method. */
    value: data,
    /** Hides a tag for good, as the user has seen it. */
    clearLocal: (type: string, id: string) =>
      readStored().subscribe((storedStates) => {
        store({ ...storedStates, [type]: { [id]: '0' } });
        void queries.drop(tags.key);
      }),
  };
};
