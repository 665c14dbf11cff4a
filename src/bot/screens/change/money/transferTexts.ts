import { TransferType } from '@/base/trade/orderTypes';

const { investment, margin, profit } = TransferType;

const investmentTexts = {
  title: { in: 'bot_money_add', out: 'bot_money_take' },
  note: { in: 'bot_money_add_note', out: undefined },
  failed: { in: 'bot_money_add_failed', out: 'bot_money_take_failed' },
} as const;

/** Texts of the sheet that adds money to a running bot or takes it out, by what is transferred, and by direction. */
export const transferTexts = {
  [investment]: investmentTexts,
  [margin]: {
    ...investmentTexts,
    title: { in: 'margin_setting_title', out: 'margin_setting_title' },
    note: { in: 'margin_setting_add_note', out: 'margin_setting_reduce_note' },
    failed: { in: 'bot_money_add_failed', out: 'bot.margin.withdraw.error.desc' },
  },
  [profit]: {
    ...investmentTexts,
    title: { in: 'redeem_grid_profit', out: 'redeem_grid_profit' },
  },
} as const;
