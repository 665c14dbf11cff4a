import { map } from 'rxjs';
import { type Data, flag, toOptionalText, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { hosts, queryWithOptionalAuth } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { cleanName } from './isolatedName';
import { type Person, toPerson } from './person';

export interface FoundExpert extends Person {
  introduction: string;
}

/** Collects experts from introductions and from posts in the feed, without duplicates. */
const toExperts = (entries: readonly Data[]): FoundExpert[] => {
  const people = entries.flatMap(({ type, data }) => {
    if (!isRecord(data)) return [];
    const isIntroduced = type === 'kol_info';
    const person = toPerson(data, data.user_id);
    // The feed also contains posts of users who aren't experts.
    const isExpert = isIntroduced || flag().read(data.is_kol);
    const hasName = cleanName(person.name) !== '';
    if (!isExpert || !hasName || !person.id) return [];
    const introduction = (isIntroduced && toOptionalText(data.introduction)) || '';
    return [{ ...person, isExpert: true, introduction }];
  });
  // Of several entries for a person, the one with an introduction is kept.
  const introducedFirst = people.toSorted((a, b) => Number(!a.introduction) - Number(!b.introduction));
  return introducedFirst.filter(
    ({ id }, index) => introducedFirst.findIndex((other) => other.id === id) === index,
  );
};

const experts: ServerQuery<FoundExpert[]> = {
  key: ['community', 'experts'],
  queryFn: () =>
    queryWithOptionalAuth(`${hosts().kolFApi}/discover_feed`, { sort: 'kol', limit: 100 }).pipe(
      map((response) => toExperts(toRecordList(toRecordOrEmpty(response).list))),
    ),
  staleTime: 10 * minute,
};

/** Experts whose name contains the text; names that start with it come first. */
export const findExperts = (allExperts: readonly FoundExpert[], text: string): FoundExpert[] => {
  const query = text.trim().toLowerCase();
  const positionIn = ({ name }: FoundExpert) => cleanName(name).toLowerCase().indexOf(query);
  const isAtStart = (expert: FoundExpert) => positionIn(expert) === 0;
  return allExperts
    .filter((expert) => query && positionIn(expert) >= 0)
    .toSorted((a, b) => Number(isAtStart(b)) - Number(isAtStart(a)));
};

/** Searches experts by name. The list is requested only once, and filtered on the phone. */
export const useExpertSearch = (text: string, enabled: boolean) => {
  const { data = [], isLoading, error, refetch } = useQuery({ ...experts, enabled });
  return { experts: findExperts(data, text), isLoading, error, refetch };
};
