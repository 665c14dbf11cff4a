import { map } from 'rxjs';
import { type Data, dataOf, flag, recordsOf, textOf } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { askWithOptionalAuth, hosts } from '@/network/request/ask';
import { isRecord } from '@/network/values';
import { type Person, toPerson } from './person';
import { plainName } from './quoted';

export interface FoundExpert extends Person {
  introduction: string;
}

/** The feed of experts introduces some, and others have written in it. */
const toExperts = (entries: readonly Data[]): FoundExpert[] => {
  const people = entries.flatMap(({ type, data }) => {
    if (!isRecord(data)) return [];
    const isIntroduced = type === 'kol_info';
    const person = toPerson(data, data.user_id);
    if (!person.id || !plainName(person.name) || !(isIntroduced || flag().read(data.is_kol))) return [];
    const introduction = (isIntroduced && textOf(data.introduction)) || '';
    return [{ ...person, isExpert: true, introduction }];
  });
  const introducedFirst = people.toSorted((a, b) => Number(!a.introduction) - Number(!b.introduction));
  return introducedFirst.filter(
    ({ id }, place) => introducedFirst.findIndex((one) => one.id === id) === place,
  );
};

const experts: Question<FoundExpert[]> = {
  key: ['community', 'experts'],
  ask: () =>
    askWithOptionalAuth(`${hosts().kolFApi}/discover_feed`, { sort: 'kol', limit: 100 }).pipe(
      map((answer) => toExperts(recordsOf(dataOf(answer).list))),
    ),
  freshFor: 10 * minute,
};

/** The experts whose name has the text in it, those first who are called so. */
export const findExperts = (all: readonly FoundExpert[], text: string): FoundExpert[] => {
  const wanted = text.trim().toLowerCase();
  const placeIn = ({ name }: FoundExpert) => plainName(name).toLowerCase().indexOf(wanted);
  return all
    .filter((expert) => wanted && placeIn(expert) >= 0)
    .toSorted((a, b) => Math.min(placeIn(a), 1) - Math.min(placeIn(b), 1));
};

/** The experts that a text means. They are asked for once, and not with each letter. */
export const useExpertSearch = (text: string, enabled: boolean) => {
  const { data = [], isLoading, error, refetch } = useQuery({ ...experts, enabled });
  return { experts: findExperts(data, text), isLoading, error, refetch };
};
