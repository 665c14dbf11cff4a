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
  const { [locale]: own, invest_limit } = data;
  // Nobody says yes without having been told of the risk.
  const hasNotes = isRecord(own) && Array.isArray(own.notes) && own.notes.length > 0;
  const notes = hasNotes ? own.notes : LocalConfigData[name].map((id) => st(id));
  const section = isRecord(own) ? { ...own, notes } : { notes };
  return [invest_limit === undefined ? section : { ...section, invest_limit }, false];
};
