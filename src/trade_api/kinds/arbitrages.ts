/*
 * Describes three arbitrage bots as constant records that pair a converter with fixed traits. The
 * second and third spread the first and replace its records, so a trait changed there changes in
 * them too.
 */
import {
  convertArbitrage,
  convertCoinMarginedArbitrage,
  convertReverseArbitrage,
} from '../orders/kinds/arbitrages';
import type { Kind } from './Kind';
import { older } from './Service';

export const arbitrage = {
  name: 'bot_kind_arbitrage',
  records: { exchangeFSAOrder: convertArbitrage },
  service: older,
  trades: 'pair',
  isFinancial: false,
  waits: false,
  unknownRefusal: undefined,
  curve: 'profit',
  orderCounts: 'record',
  tellsNeeds: false,
  endReasons: 'bot',
  leavesGroup: false,
  hasOwnGroups: false,
  isApart: false,
  profitBatch: undefined,
  sharedUnder: 's',
} satisfies Kind;
/**
 * Spreading is shallow: the new records object replaces the inherited one whole.
 */
export const coinArbitrage = {
  ...arbitrage,
  records: { exchangeCMFSAOrder: convertCoinMarginedArbitrage },
} satisfies Kind;
export const reverseArbitrage = {
  ...arbitrage,
  records: { exchangeReverseFSAOrder: convertReverseArbitrage },
} satisfies Kind;
