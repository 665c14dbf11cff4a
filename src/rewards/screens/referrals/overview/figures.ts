import { useValueText } from '@/base/currency/shownValue';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Product } from '@/rewards/referrals/products';
import { rateOf, tradingVolumeOf } from '@/rewards/referrals/rates';
import type { BaseInfo, LevelInfo } from '@/rewards/referrals/rebateRecords';

const addAmounts = (first: string, second = '0') => new SafeDecimal(first).plus(second).toFixed();

/** Returns the totals of the user's invitations, and by how much each one grew yesterday (`…_diff`). */
export const showBaseInfo = ({ current, yesterday }: BaseInfo) => ({
  ...current,
  rebate_total_diff: yesterday.rebate_total,
  spot_trade_total_diff: yesterday.spot_trade_total,
  // Perpetual futures ("prep"), traded manually and by bots. The totals are separate: `prep_trade_total`, `prep_bot_trade_total`.
  prep_trade_total_diff: addAmounts(yesterday.prep_trade_total, yesterday.prep_bot_trade_total),
  invite_count_diff: String(yesterday.invite_count),
  invite_rebate_count_diff: String(yesterday.invite_rebate_count),
});

export interface FigureCard {
  title: string;
  tip: string;
  value: string;
  /** Yesterday's change. Undefined if there was none. */
  diffValue?: string;
  /** Explains the parts of the value. */
  note?: string;
}

/** Cards for the user's invitations: amounts of money (`amountD`), and numbers of friends (`countD`). */
export const useInvitationData = (baseInfo?: BaseInfo): { amountD: FigureCard[]; countD: FigureCard[] } => {
  const st = useStr();
  const num = useNum();
  const valueText = useValueText();
  if (!baseInfo) return { amountD: [], countD: [] };
  const info = showBaseInfo(baseInfo);
  const card = (title: PlainMessageId, tip: PlainMessageId, value: string, diffValue?: string) => ({
    title: st(title),
    tip: st(tip),
    value,
    diffValue,
  });
  const amount = (title: PlainMessageId, tip: PlainMessageId, value: string, yesterdayChange: string) =>
    card(
      title,
      tip,
      valueText(value),
      Number(yesterdayChange) ? valueText(yesterdayChange, { sign: 'always' }) : undefined,
    );
  const count = (title: PlainMessageId, tip: PlainMessageId, value: number, yesterdayChange: string) =>
    card(
      title,
      tip,
      num(value),
      Number(yesterdayChange) ? num(yesterdayChange, { sign: 'always' }) : undefined,
    );
  const futuresTotal = addAmounts(info.prep_trade_total, info.prep_bot_trade_total);
  // Friends who have ever made a deposit, and those with a recent one.
  const [totalCount, recentCount] = [num(info.invite_deposit_count_all), num(info.invite_deposit_count)];
  return {
    amountD: [
      amount('rebate_all_amount', 'rebate_all_amount_tip', info.rebate_total, info.rebate_total_diff),
      amount('spot_turnover', 'spot_turnover_tip', info.spot_trade_total, info.spot_trade_total_diff),
      amount('futures_turnover', 'futures_turnover_tip', futuresTotal, info.prep_trade_total_diff),
    ],
    countD: [
      count(
        'invitation_signUp_counts',
        'invitation_signUp_counts_tip',
        info.invite_count,
        info.invite_count_diff,
      ),
      {
        ...card('invitation_deposit_counts', 'invitation_deposit_counts_tip', `${totalCount}/${recentCount}`),
        note: Number(info.invite_deposit_count_all)
          ? st('invitation_deposit_counts_recent', { all: totalCount, recent: recentCount })
          : undefined,
      },
      // Friends whose trades have earned the user a rebate.
      count(
        'invitation_trade_counts',
        'invitation_trade_counts_tip',
        info.invite_rebate_count,
        info.invite_rebate_count_diff,
      ),
    ],
  };
};

export interface RateRow {
  title: string;
  value: string;
}

/** Text ids of the levels by `user_tag`. */
const levelNames: Partial<Record<string, PlainMessageId>> = {
  '0': 'rebate_level_0',
  '10': 'rebate_level_10',
  '20': 'rebate_level_20',
  '25': 'rebate_level_25',
  '30': 'rebate_level_30',
  pro: 'rebate_level_pro',
};

/** The user's rates, and the monthly volumes that determine them. */
export const useDisplayRate = (levelInfo?: LevelInfo): { spot: RateRow[]; futures: RateRow[] } => {
  const st = useStr();
  const num = useNum();
  const valueText = useValueText();
  if (!levelInfo) return { spot: [], futures: [] };
  const rate = (rateField: Product['rateField']) =>
    num(rateOf(levelInfo, { rateField }), { style: 'percent' });
  const volumeText = (...rateFields: Product['rateField'][]) =>
    valueText(tradingVolumeOf(levelInfo, rateFields), { short: true });
  const name = levelNames[levelInfo.user_tag];
  const level = { title: st('commission_lever'), value: name ? st(name) : levelInfo.user_tag };
  return {
    spot: [
      level,
      { title: st('basic_rebate_rate'), value: rate('spot') },
      { title: st('spot_trade_amount_month'), value: volumeText('spot') },
    ],
    futures: [
      level,
      { title: st('basic_rebate_rate_collect'), value: `${rate('prep')}/${rate('prep_bot')}` },
      { title: st('futures_trade_amount_month'), value: volumeText('prep', 'prep_bot') },
    ],
  };
};
