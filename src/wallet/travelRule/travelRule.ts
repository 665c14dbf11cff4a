import { map } from 'rxjs';
import { useKycData } from '@/account/kyc/kycSlice';
import { useIPLocale } from '@/base/ip/ipLocation';
import { type Translate, useLocale } from '@/base/texts/translate';
import {
  type Data,
  defineRecord,
  id,
  numbersOrNaN,
  requireList,
  toBoolean,
  toOptionalId,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import type { NumOptions } from '@/network/number/formatNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';

// The travel rule: above a threshold, transfers between exchanges must include the names of sender and receiver.

/** The threshold, and a price to convert it: `amount` of the coin costs `trade_price` US dollars. */
const readThreshold = defineRecord(
  numbersOrNaN('exceed_threshold_krw', 'exceed_threshold_usd', 'trade_price', 'amount'),
);
export type TravelRuleThreshold = ReturnType<typeof readThreshold>;
/** The user's own name in Latin letters. Missing parts are empty. */
const readName = defineRecord({ first_name_en: id(), last_name_en: id() });
export type TravelRuleName = ReturnType<typeof readName>;
/** Exchange that receives a withdrawal ("vasp": virtual asset service provider). Its record is sent back unchanged. */
const readExchange = (exchange: Data) => ({ ...exchange, vasp_name: toOptionalId(exchange.vasp_name) ?? '' });
export type TravelRuleExchange = ReturnType<typeof readExchange>;
/** Name of a withdrawal's receiver, in Latin letters and in the local ones. */
export interface TravelRuleBeneficiary {
  target_name_en: string;
  target_name_local: string;
}

/** URL of a request about the travel rule. */
const urlOf = (path: string) => `${hosts().walletApiHost}/travel_rule/${path}/`;

const switchState = {
  key: ['travel rule', 'state'],
  queryFn: () =>
    sendQuery(urlOf('state')).pipe(map((response) => toBoolean(toRecordOrEmpty(response).enabled))),
  staleTime: minute,
};
/** Whether the travel rule applies to the user. */
export const useEnableTravelRule = (): boolean => useQuery(switchState).data === true;

export const travelRuleThreshold = (coin: string) => ({
  key: ['travel rule', 'threshold', coin],
  queryFn: () => sendQuery(urlOf('threshold'), { coin }).pipe(map(readThreshold)),
  staleTime: minute,
});

export const travelRuleName = {
  key: ['travel rule', 'name'],
  queryFn: () => sendQuery(urlOf('name')).pipe(map(readName)),
};
export const saveTravelRuleName = (name: TravelRuleName) => sendChange(urlOf('name'), { ...name });

export const travelRuleExchanges = {
  key: ['travel rule', 'exchanges'],
  queryFn: () =>
    sendQuery(urlOf('exchanges')).pipe(map((response) => requireList(response, 'list').map(readExchange))),
  staleTime: minute,
};

interface BeneficiaryToCheck {
  /** Coin and chain: "USDT_TRC20". */
  code: string;
  address: string;
  beneficiary: TravelRuleBeneficiary;
  exchange: TravelRuleExchange;
}
/** Fails with the reason if the other exchange would reject the transfer. */
export const checkBeneficiary = (beneficiary: BeneficiaryToCheck) =>
  sendChange(urlOf('check'), { ...beneficiary });

/** Formats the threshold as an amount of a coin. "--" while unknown. */
export const calcTravelRuleCoinWithdrawThreshold = (
  num: (value: number, options: NumOptions) => string,
  coin = 'USDT',
  threshold?: TravelRuleThreshold,
): string => {
  if (!threshold) return '--';
  const { exceed_threshold_usd, trade_price, amount } = threshold;
  if (![exceed_threshold_usd, trade_price, amount].every(Number)) return '--';
  const thresholdAmount = new SafeDecimal(exceed_threshold_usd).div(trade_price).times(amount);
  return num(thresholdAmount.toNumber(), { coin, precision: 8 });
};

/** Title and detail of an error. Both are empty for errors without a code, and the detail is optional. */
export const parseTravelRuleError = (error: unknown, st: Translate): [title: string, detail: string] => {
  const code = isRecord(error) ? error.code : undefined;
  if (!code) return ['', ''];
  switch (Number(code)) {
    case 52000:
      return [st('travel_rule_exchange_not_support'), ''];
    case 52001:
      return [st('travel_rule_name_validate_error'), st('travel_rule_name_validate_error_detail')];
    case 52002:
      return [st('travel_rule_address_illegal'), ''];
    case 51007:
      return [
        st('travel_rule_error_withdraw_detail_mismatched'),
        st('travel_rule_error_withdraw_detail_mismatched_desc'),
      ];
    default:
      return [st('travel_rule_general_error', { error: String(code) }), st('travel_rule_contact_service')];
  }
};

/**
 * Whether to show notices about Korean regulation. Never in the sister edition of the app (`isDunra`). Whether the travel rule
 * applies is decided by the server: see `useEnableTravelRule`.
 */
export const useIsUnderKoreanRules = (): boolean => {
  const isKorean = [
    useLocale() === 'ko',
    useIPLocale()?.country_code === 'KR',
    useKycData()?.kycRegion === 'KOR',
  ].some(Boolean);
  return isKorean && !Constants.isDunra;
};

export const refreshTravelRuleName = () => queries.refresh(travelRuleName.key);
