import { useLocale, useStr } from '@/base/texts/translate';
import { type ConfigFile, LocalConfigData, readStrategyConfig } from '@/earn/dual/bot/strategyConfig';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';

/** What the confirmation of a strategy says in the user's language, and the limit that holds in all of them. */
export const useGetConfirmConfigData = (name: ConfigFile): [Record<string, unknown>, boolean] => {
  const locale = useLocale();
  const st = useStr();
  const { data } = useQuery({ key: ['strategyConfig', name], ask: () => readStrategyConfig(name) });
  if (!data) return [{}, true];
  const { [locale]: told, invest_limit } = data;
  const own = isRecord(told) ? told : {};
  // Nobody says yes without having been told of the risk.
  const hasNotes = Array.isArray(own.notes) && own.notes.length > 0;
  const section = hasNotes ? own : { ...own, notes: LocalConfigData[name].map((id) => st(id)) };
  return [invest_limit === undefined ? section : { ...section, invest_limit }, false];
};
