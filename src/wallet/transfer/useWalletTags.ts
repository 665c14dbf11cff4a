import { forkJoin, map } from 'rxjs';
import { dataOf, recordsOf, textOf } from '@/network/answer/fields';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { LocalStorage } from '@/network/store/LocalStorage';
import { Constants } from '@/platform/build/constants';
import { getActivity } from './getActivity';

interface WalletTag {
  type: string;
  id: string;
  text: string;
}
/** By type and id: "1" until the user has seen a tag, then "0". */
type Seen = Partial<Record<string, Record<string, '0' | '1'>>>;

const storedAs = 'WALLET_TAGS_CONFIG';
const stored = () =>
  LocalStorage.getObject<{ value?: Seen }>(storedAs).pipe(map((known) => known?.value ?? {}));
const store = (value: Seen) => LocalStorage.set(storedAs, JSON.stringify({ value }));

/** The tags that are shown, one for each type, and what is to be kept: what isn't listed any more is forgotten. */
const sortTags = (tags: readonly WalletTag[], known: Seen) => {
  const visible: Partial<Record<string, WalletTag>> = {};
  const seen: Seen = {};
  for (const tag of tags) {
    const state = known[tag.type]?.[tag.id] === '0' ? '0' : '1';
    seen[tag.type] = { [tag.id]: state };
    if (state === '1') visible[tag.type] = tag;
  }
  return { visible, seen };
};

const tags = {
  key: ['wallet', 'tags'],
  ask: () =>
    forkJoin([getActivity(), stored()]).pipe(
      map(([activity, known]) => {
        const listed = recordsOf(dataOf(activity).list).map(({ type, id, text }) => ({
          type: String(type),
          id: String(id),
          text: textOf(text) ?? '',
        }));
        const { visible, seen } = sortTags(listed, known);
        store(seen);
        return visible;
      }),
    ),
};

/** Small badges on the wallet's entries, which go once the user has seen them. */
export const useWalletTags = () => {
  const { data } = useQuery({ ...tags, enabled: !Constants.isDunra });
  return {
    value: data,
    clearLocal: (type: string, id: string) =>
      stored().subscribe((known) => {
        store({ ...known, [type]: { [id]: '0' } });
        void queries.drop(tags.key);
      }),
  };
};
