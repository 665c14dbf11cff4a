import type { PlainMessageId } from '@/base/texts/translate';
import { stringEnum } from '@/network/stringEnum';

/** Colors of the kinds of rebates in all charts. */
export const ChartColor = {
  total: '#FF4F29',
  spot: '#FFB186',
  leveraged: '#67D5ED',
  futures: '#F7D623',
  structure: '#5FE464',
  arbitrage: '#7CA9ED',
} as const;

/** Types of paid rebates. There is none for on-chain trading, although it has its own rate in `products`. */
export const RebateType = stringEnum(
  'PERPETUAL',
  'SPOT',
  'LEVERAGE_TOKEN',
  'ARBITRAGE',
  'DUAL',
  'PERPETUAL_BOT',
);
export type RebateType = keyof typeof RebateType;

interface ChartEntry {
  title: PlainMessageId;
  color: string;
}
const spot: ChartEntry = { title: 'rebate_lineChart_desc_spot', color: ChartColor.spot };
const futures: ChartEntry = { title: 'market_type_future', color: ChartColor.futures };

interface RebateProduct {
  title: PlainMessageId;
  /** The server's field with the user's rate, in `LevelInfo`. */
  rateField: string;
  /** The server's field for the friends' share in an invitation code. */
  shareField: string;
}

/** Products with their own rate. In the server's names, "prep" stands for perpetual futures, and "trelm" for on-chain trading. */
export const products = [
  { title: spot.title, rateField: 'spot', shareField: 'param_ratio' },
  { title: futures.title, rateField: 'prep', shareField: 'prep_param_ratio' },
  { title: 'rebate_futures_bots', rateField: 'prep_bot', shareField: 'prep_bot_param_ratio' },
  { title: 'rebate_on_chain', rateField: 'trelm', shareField: 'trelm_param_ratio' },
] as const satisfies readonly RebateProduct[];

export type Product = (typeof products)[number];

/** Groups of paid rebates. Futures bots count as futures. Types without a group only count in the total. */
export const rebateKinds: readonly (ChartEntry & { types: readonly string[] })[] = [
  { ...spot, types: [RebateType.SPOT] },
  { title: 'leveraged_small', color: ChartColor.leveraged, types: [RebateType.LEVERAGE_TOKEN] },
  { ...futures, types: [RebateType.PERPETUAL, RebateType.PERPETUAL_BOT] },
  { title: 'structured_finance', color: ChartColor.structure, types: [RebateType.DUAL] },
  { title: 'arbitrage_sheet_title', color: ChartColor.arbitrage, types: [RebateType.ARBITRAGE] },
];
