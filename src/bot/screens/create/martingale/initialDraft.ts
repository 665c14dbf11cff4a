import { botData } from '@/bot/card/botState';
import type { BotFormProps } from '@/bot/create/BotKind';
import { enteredAmountOf } from '@/bot/create/seed';
import { martingaleFormValues } from '@/bot/martingale/fromOrder';
import { startImmediately } from '@/bot/martingale/signals';
import { heldCoins } from '@/bot/read/heldCoins';
import type { MartingaleOrder } from '@/bot/read/martingaleRecord';
import { MartingaleSubType } from '@/bot/terms';
import { copiedStepOf, emptyDraft, type MartingaleDraft, type Variant, variantOf } from './martingaleDraft';

const defaultsOf = ({ subType, ways }: Variant, quote: string): MartingaleDraft => {
  // In smart trades, each order of the table can have its own take-profit. "0" applies the one of the bot.
  const rowProfit = subType === MartingaleSubType.smart_trade && { tp: '0' };
  return {
    ...emptyDraft,
    way: ways[0] ?? 'steps',
    coins: ['BTC', 'ETH'].map((base) => `${base}/${quote}`),
    table: emptyDraft.table.map((row) => ({ ...row, ...rowProfit })),
  };
};

/** Older martingales have no subtype. */
const isVariant = ({ subType, isMulti }: Variant, record: MartingaleOrder | undefined) =>
  (record?.subType ?? MartingaleSubType.normal) === subType && record?.isMulti === isMulti;

/** Initial values of the form for a new martingale: the defaults, or the settings of the bot that the user copies (`seed`). */
export const draftOf = ({ kind, symbol, seed }: BotFormProps): MartingaleDraft => {
  const variant = variantOf(kind);
  const defaults = defaultsOf(variant, symbol.quote);
  const record = seed?.order.exchangeMTGOrder;
  if (!seed || !isVariant(variant, record)) return defaults;
  const copied = martingaleFormValues(botData(seed.order));
  return {
    ...defaults,
    ...copied,
    way: copied.table ? 'table' : 'steps',
    coins: heldCoins(record).map(({ base }) => `${base}/${symbol.quote}`),
    invest: enteredAmountOf(seed, symbol.quote),
    ...copiedStepOf(copied),
    // With several coins, only percentages are possible. If the copied step is an amount, the field for the percentage stays empty.
    ...(variant.isMulti && { priceScaleType: defaults.priceScaleType }),
    // A trigger price that was reached isn't copied.
    condition: record?.isConditionAndNotTriggered ? copied.condition : '',
    // The signal that starts each round is copied, but not a delay between rounds: the copy starts them immediately.
    signal: copied.signal.signal_type === 'time_lapse' ? startImmediately : copied.signal,
  };
};
