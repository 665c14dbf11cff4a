import { Refusal } from '../../account/Refusal';
import type { World } from '../../core/service';
import { type Core, dollarsOf } from '../../exchange/core';
import { money, textOf } from '../../exchange/money';
import { type Item, isItem } from '../../market/wire';
import { oncePerWorld } from '../../user/oncePerWorld';
import { chainCoinOf } from '../chainCoins';

/** From this worth on, transfers carry the names of the people behind them. */
const threshold = { exceed_threshold_krw: 1_000_000, exceed_threshold_usd: 700 };
export const travelRuleThreshold = money(threshold.exceed_threshold_usd);

/** Where coins can be sent. The exchange called `silent` never answers a question about a transfer. */
const exchanges = ['Arbona', 'Belmira', 'Coralis', 'Dunmore Vault', 'Estrada', 'Other', 'Silent Harbour'];
const silent = 'Silent Harbour';
export const exchangeList = { list: exchanges.map((vasp_name) => ({ vasp_name })) };

interface Name {
  first_name_en: string;
  last_name_en: string;
}
const namesIn = oncePerWorld(() => new Map<string, Name>());
const isName = (text: unknown): text is string =>
  typeof text === 'string' && /^[A-Za-z][A-Za-z' -]{0,34}$/.test(text.trim());
const wrongName = () => new Refusal(52001, 'TRAVEL_RULE_NAME_INVALID');

export const nameOf = (world: World, userId: string): Name =>
  namesIn(world).get(userId) ?? { first_name_en: '', last_name_en: '' };
export const saveName = (world: World, userId: string, { first_name_en, last_name_en }: Item): Name => {
  if (!isName(first_name_en) || !isName(last_name_en)) throw wrongName();
  const name = { first_name_en: first_name_en.trim(), last_name_en: last_name_en.trim() };
  namesIn(world).set(userId, name);
  return name;
};

/** The threshold, with a price by which it can be told in a coin. */
export const thresholdOf = (core: Pick<Core, 'market' | 'priceOf'>, coin: string) => {
  const price = dollarsOf(core, coin);
  return { ...threshold, trade_price: textOf(price), amount: '1' };
};

/** Refuses a receiver of whom the other exchange knows nothing, or another name. */
export const checkBeneficiary = ({ code, address, beneficiary, exchange }: Item) => {
  if (!isItem(beneficiary) || !isItem(exchange)) throw new Refusal(51007, 'TRAVEL_RULE_DETAIL_MISMATCHED');
  const name = String(exchange.vasp_name);
  if (!exchanges.includes(name) || name === silent) throw new Refusal(52000, 'TRAVEL_RULE_VASP_NOT_SUPPORT');
  if (!isName(beneficiary.target_name_en)) throw wrongName();
  const entry = chainCoinOf(code);
  if (!entry || !new RegExp(entry.chain.pattern).test(String(address)))
    throw new Refusal(52002, 'TRAVEL_RULE_ADDRESS_ILLEGAL');
};
