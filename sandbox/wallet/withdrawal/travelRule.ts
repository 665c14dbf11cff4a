// Simulates the travel rule for withdrawals.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import { type ExchangeCore, usdPriceOf } from '../../exchange/core';
import { formatMoney, money } from '../../exchange/money';
import { isJsonObject, type JsonObject } from '../../market/wire';
import { chainCoinOf } from '../chainCoins';

/** Value from which transfers need the names of sender and receiver, in won and in US dollars. */
const threshold = { exceed_threshold_krw: 1_000_000, exceed_threshold_usd: 700 };
export const travelRuleThreshold = money(threshold.exceed_threshold_usd);

/** Exchanges that users can select as the receiver's. Silent Harbour simulates one that can't be reached, so it is rejected. */
const exchanges = ['Arbona', 'Belmira', 'Coralis', 'Dunmore Vault', 'Estrada', 'Other', 'Silent Harbour'];
const unreachableExchange = 'Silent Harbour';
export const exchangeList = { list: exchanges.map((vasp_name) => ({ vasp_name })) };

interface Name {
  first_name_en: string;
  last_name_en: string;
}
const namesIn = oncePerWorld(() => new Map<string, Name>());
const isName = (text: unknown): text is string =>
  typeof text === 'string' && /^[A-Za-z][A-Za-z' -]{0,34}$/.test(text.trim());
const invalidName = () => new RejectedRequestError(52001, 'TRAVEL_RULE_NAME_INVALID');

/** The user's own name, empty until they enter it. */
export const nameOf = (world: World, userId: string): Name =>
  namesIn(world).get(userId) ?? { first_name_en: '', last_name_en: '' };
export const saveName = (world: World, userId: string, { first_name_en, last_name_en }: JsonObject): Name => {
  if (!isName(first_name_en) || !isName(last_name_en)) throw invalidName();
  const name = { first_name_en: first_name_en.trim(), last_name_en: last_name_en.trim() };
  namesIn(world).set(userId, name);
  return name;
};

/** The threshold, and a price to convert it: `amount` of the coin costs `trade_price` US dollars. */
export const thresholdOf = (core: Pick<ExchangeCore, 'market' | 'priceOf'>, coin: string) => {
  const price = usdPriceOf(core, coin);
  return { ...threshold, trade_price: formatMoney(price), amount: '1' };
};

/** Rejects a receiver that the other exchange can't confirm. `code`: a coin on its chain, such as "AVAX_AVAX". */
export const checkBeneficiary = ({ code, address, beneficiary, exchange }: JsonObject) => {
  if (!isJsonObject(beneficiary) || !isJsonObject(exchange))
    throw new RejectedRequestError(51007, 'TRAVEL_RULE_DETAIL_MISMATCHED');
  const name = String(exchange.vasp_name);
  if (!exchanges.includes(name) || name === unreachableExchange)
    throw new RejectedRequestError(52000, 'TRAVEL_RULE_VASP_NOT_SUPPORT');
  if (!isName(beneficiary.target_name_en)) throw invalidName();
  const entry = chainCoinOf(code);
  if (!entry || !new RegExp(entry.chain.pattern).test(String(address)))
    throw new RejectedRequestError(52002, 'TRAVEL_RULE_ADDRESS_ILLEGAL');
};
