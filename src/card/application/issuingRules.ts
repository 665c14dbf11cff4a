import { useIsLogin } from '@/account/state/accountHooks';
import { payCardApi } from '@/card/requests';
import type { CardIssuer, IssuingRules } from '@/card/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

/** What an applicant must hold, in USDT, as long as the rules aren't known. */
export const ASSETS_THRESHOLD = 100;

interface Threshold {
  /** Whether the balance counts at all. */
  shouldCheck: boolean;
  threshold: number;
}

/** What somebody from a country must hold to get a card. Of several rules, the highest counts. */
export const getBalanceThreshold = (rules?: IssuingRules, country?: string): Threshold => {
  if (!rules) return { shouldCheck: true, threshold: ASSETS_THRESHOLD };
  if (country && rules.white_country_list.includes(country)) return { shouldCheck: false, threshold: 0 };
  const limits = rules.balance_rules
    .filter((rule) => rule.all_country || (country !== undefined && rule.country.includes(country)))
    .map(({ balance_limit }) => balance_limit);
  return {
    shouldCheck: limits.length > 0,
    threshold: limits.length ? SafeDecimal.max(0, ...limits).toNumber() : 0,
  };
};

/**
 * Who may order a card, by the country of their identity check. Until `config` is there nobody can know: an application waits
 * for it.
 */
export const useIgnoreRisk = (country?: string, issuer?: CardIssuer) => {
  const {
    data: config,
    isLoading,
    error,
    refetch,
  } = useQuery({
    ...payCardApi.getPayCardConfig(),
    enabled: useIsLogin(),
  });
  const rules = issuer === 'MASTER' ? 'master_card_create_card_rules' : 'visa_card_create_card_rules';
  const isIn = (countries?: string[]) => Boolean(country && countries?.includes(country));
  return {
    config,
    isLoading,
    error,
    refetch,
    ...getBalanceThreshold(issuer && config?.[rules], country),
    isSpecialMaster: isIn(config?.special_master_card_country),
    isBanVisa: isIn(config?.visa_ban_country),
  };
};
