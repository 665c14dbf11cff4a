import { useLocale, useStr } from '@/base/texts/translate';
import { type ConfigFile, LocalConfigData, readStrategyConfig } from '@/earn/dual/bot/strategyConfig';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';

/** Texts for the confirmation of a strategy in the user's language, and whether they are still loading. */
export const useGetConfirmConfigData = (name: ConfigFile): [Record<string, unknown>, boolean] => {
  const locale = useLocale();
  const st = useStr();
  const { data } = useQuery({ key: ['strategyConfig', name], queryFn: () => readStrategyConfig(name) });
  if (!data) return [{}, true];
  // Texts are stored by language, and `invest_limit` beside them. It is returned with the texts, but no page shows it at present.
  const { [locale]: localized, invest_limit } = data;
  const texts = isRecord(localized) ? localized : {};
  // The user must see the risks before confirming, so missing notes are replaced by the app's own.
  const hasNotes = Array.isArray(texts.notes) && texts.notes.length > 0;
  const section = hasNotes ? texts : { ...texts, notes: LocalConfigData[name].map((id) => st(id)) };
  return [invest_limit === undefined ? section : { ...section, invest_limit }, false];
};
