import { useLocale } from '@/base/texts/translate';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import { earnConfig } from './productQueries';

/** Yearly rate on the cards of arbitrage products: the expected one, or the average of the last day. */
export const FsaProductCardAprDisplayMode = {
  expected_apr: 'expected_apr',
  one_day_avg_apr: 'one_day_avg_apr',
} as const;
export type FsaProductCardAprDisplayMode = keyof typeof FsaProductCardAprDisplayMode;

export const useEarnConfig = (enabled = true) => useQuery({ ...earnConfig, enabled }).data;

/** Undefined while loading. */
export const useProductCardAprDisplayMode = (active = true): FsaProductCardAprDisplayMode | undefined => {
  const { expected_apr, one_day_avg_apr } = FsaProductCardAprDisplayMode;
  const config = useEarnConfig(active);
  if (!config) return undefined;
  return config.product_card_apr_display_mode === expected_apr ? expected_apr : one_day_avg_apr;
};

/**
 * Link to the questionnaire in the user's language, from a setting like `{"en":"https://…","zh-CN":"https://…"}`. All languages
 * except Chinese use the English one. Undefined if the setting is malformed.
 */
export const questionnaireLink = (links: string | undefined, locale: string): string | undefined => {
  try {
    const byLanguage: unknown = JSON.parse(links ?? '');
    if (!isRecord(byLanguage)) return undefined;
    const localizedLink = locale === 'zh-CN' || locale === 'zh-TW' ? byLanguage[locale] : undefined;
    const link = localizedLink || byLanguage.en;
    return typeof link === 'string' && link ? link : undefined;
  } catch {
    return undefined;
  }
};

/** The unparsed table of VIP benefits, and the link to the questionnaire. */
export const useVipConfig = (active: boolean) => {
  const config = useEarnConfig(active);
  const locale = useLocale();
  return [config?.vip_level_benefits, questionnaireLink(config?.vip_questionnaire_link, locale)] as const;
};
