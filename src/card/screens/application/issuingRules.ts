import { useIsLogin } from '@/account/state/accountHooks';
import { payCardApi } from '@/card/requests';
import type { CardIssuer, IssuingRules } from '@/card/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

/** Required balance of applicants in USDT until the rules have loaded. */
export const ASSETS_THRESHOLD = 100;

interface Threshold {
  /** Whether a minimum balance is required. */
  shouldCheck: boolean;
  threshold: number;
}

/** Balance required for a card, by country. If several rules apply, the highest one counts. */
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
 * Rules for ordering a payment card, by the country of the identity verification. They are only valid once `config` has loaded. Its
 * name is misleading, so pages import it as `useIssuingRules`.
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
  const rulesName = issuer === 'MASTER' ? 'master_card_create_card_rules' : 'visa_card_create_card_rules';
  const isCountryIn = (countries?: string[]) => Boolean(country && countries?.includes(country));
  return {
    config,
    isLoading,
    error,
    refetch,
    ...getBalanceThreshold(issuer && config?.[rulesName], country),
    /** Applicants from this country need no address for a Mastercard. */
    isSpecialMaster: isCountryIn(config?.special_master_card_country),
    /** No Visa cards are issued in this country. */
    isBanVisa: isCountryIn(config?.visa_ban_country),
  };
};
