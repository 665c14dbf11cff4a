import { useIPLocale } from '@/base/ip/ipLocation';
import type { NumOptions } from '@/network/number/formatNumber';
import { type Translate, useLocale } from '@/base/texts/translate';
import { useKycData } from '@/account/kyc/kycSlice';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/constants';
import { hosts, question, sendChange } from '@/trade_api/requests';

// Above a threshold, transfers between exchanges carry the names of the people behind them.

/** The threshold, and a price by which it is told in a coin: `amount` of it cost `trade_price` US dollars. */
export interface TravelRuleThreshold {
  exceed_threshold_krw?: Numeric;
  exceed_threshold_usd?: Numeric;
  trade_price?: Numeric;
  amount?: Numeric;
}
/** The user's own name in English letters. */
export interface TravelRuleName {
  first_name_en: string;
  last_name_en: string;
}
/** Where a withdrawal goes. */
export interface TravelRuleExchange {
  vasp_name: string;
}
/** To whom. */
export interface TravelRuleBeneficiary {
  target_name_en: string;
  target_name_local: string;
}

const address = (path: string) => `${hosts().walletApiHost}/travel_rule/${path}/`;

const switchState = {
  key: ['travel rule', 'state'],
  ask: () => question<{ enabled?: boolean }>(address('state')),
  freshFor: 60_000,
};
/** Whether the rule is in force for the user. */
export const useEnableTravelRule = (): boolean => useQuery(switchState).data?.enabled === true;

export const travelRuleThreshold = (coin: string) => ({
  key: ['travel rule', 'threshold', coin],
  ask: () => question<TravelRuleThreshold>(address('threshold'), { coin }),
  freshFor: 60_000,
});

export const travelRuleName = {
  key: ['travel rule', 'name'],
  ask: () => question<TravelRuleName>(address('name')),
};
export const saveTravelRuleName = (name: TravelRuleName) => sendChange<unknown>(address('name'), { ...name });

export const travelRuleExchanges = {
  key: ['travel rule', 'exchanges'],
  ask: () => question<{ list?: TravelRuleExchange[] }>(address('exchanges')),
  freshFor: 60_000,
};

interface Receiver {
  /** The coin on its chain. */
  code: string;
  address: string;
  beneficiary: TravelRuleBeneficiary;
  exchange: TravelRuleExchange;
}
/** Fails with the reason where the other exchange would not take the transfer. */
export const checkTravelRuleReceiver = ({ code, address: target, beneficiary, exchange }: Receiver) =>
  sendChange<unknown>(address('check'), { code, address: target, beneficiary, exchange });

/** The threshold in a coin. */
export const calcTravelRuleCoinWithdrawThreshold = (
  $num: (value: number, options: NumOptions) => string,
  coin = 'USDT',
  threshold?: TravelRuleThreshold,
): string => {
  const { exceed_threshold_usd, trade_price, amount } = threshold ?? {};
  if (![exceed_threshold_usd, trade_price, amount].every(Number)) return '--';
  const units = new SafeDecimal(exceed_threshold_usd).div(trade_price ?? 1).times(amount ?? 1);
  return $num(units.toNumber(), { coin, precision: 8 });
};

/** Why the rule's service said no: a title, and perhaps more. */
export const parseTravelRuleError = (error: unknown, $st: Translate): [title: string, detail: string] => {
  const code = isRecord(error) ? error.code : undefined;
  if (!code) return ['', ''];
  switch (Number(code)) {
    case 52000:
      return [$st('travel_rule_exchange_not_support'), ''];
    case 52001:
      return [$st('travel_rule_name_validate_error'), $st('travel_rule_name_validate_error_detail')];
    case 52002:
      return [$st('travel_rule_address_illegal'), ''];
    case 51007:
      return [
        $st('travel_rule_error_withdraw_detail_mismatched'),
        $st('travel_rule_error_withdraw_detail_mismatched_desc'),
      ];
    default:
      return [$st('travel_rule_general_error', { error: String(code) }), $st('travel_rule_contact_service')];
  }
};

/** Whether Korea's rules hold for the user. */
export const useIsUnderKoreanRules = (): boolean => {
  const isKorean = [
    useLocale() === 'ko',
    useIPLocale()?.country_code === 'KR',
    useKycData()?.kycRegion === 'KOR',
  ].some(Boolean);
  return isKorean && !Constants.isDunra;
};

/** After the user has changed their name. */
export const refreshTravelRuleName = () => queries.refresh(travelRuleName.key);
