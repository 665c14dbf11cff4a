import { useStr } from '@/base/texts/translate';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import { type Bonus, type BonusFamily, isBonusUsable, useAllBonusList } from './bonuses';
import { BonusType } from './terms';

const types: Record<BonusFamily, BonusType> = {
  future_grid: BonusType.BOT,
  futures_lite: BonusType.MANUAL,
};

/** `info` contains the available bonuses of a type, `amount` is their sum in USDT. */
const summarize = (type: BonusType, bonuses: Bonus[] = []) => {
  const info = bonuses.filter(isBonusUsable);
  const amount = info.reduce((sum, { bonus_amount }) => sum.plus(bonus_amount), new SafeDecimal(0)).toFixed();
  return { type, info, amount };
};

/** The user's available bonuses as a section of the balances. Its value is 0, as the money belongs to the exchange. */
export const useBonusSection = (isActive: boolean) => {
  const st = useStr();
  const bonusList = useAllBonusList(isActive);
  const data = (Object.keys(types) as BonusFamily[])
    .map((family) => summarize(types[family], bonusList[family]))
    .toSorted((a, b) => new SafeDecimal(b.amount).comparedTo(a.amount));
  return {
    bonusData: {
      key: MainGroupTypeEnum.bonus_funds,
      title: st('bonus_funds_section_title'),
      count: data.length,
      has_more: false,
      total_in_usdt: '0',
      data,
    },
    bonusEmpty: data.every(({ info }) => !info.length),
  };
};
