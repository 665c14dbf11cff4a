import { useLocale } from '@/base/texts/translate';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import { type ConfigFile, readStrategyConfig } from '../bot/strategyConfig';

/** What the confirmation of a strategy says in the user's language, and the limit that holds in all of them. */
export const useGetConfirmConfigData = (name: ConfigFile): [Record<string, unknown>, boolean] => {
  const locale = useLocale();
  const { data } = useQuery({ key: ['strategyConfig', name], ask: () => readStrategyConfig(name) });
  const section = [locale, 'en', 'zhCN'].map((language) => data?.[language]).find(isRecord) ?? {};
  return [
    data?.invest_limit === undefined ? section : { ...section, invest_limit: data.invest_limit },
    data === undefined,
  ];
};
