import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { type InvestmentSource, ownBalance } from '@/futures/open/investmentSource';
import { selectInvestmentSource } from '@/futures/open/useInvestmentSource';
import type { OneClickOrderMode } from '@/futures/terms/oneClick';
import { modesBySource } from './orderModes';

/** Asks to pay with the user's own funds if the bonus doesn't allow the mode. Returns false if the user keeps the bonus. */
export const offerOwnFunds = async (source: InvestmentSource, mode: OneClickOrderMode): Promise<boolean> => {
  // Always true without a bonus, as the menu then only offers the modes of this source.
  if (modesBySource[source.type].includes(mode)) return true;
  const isBonusDropped = await firstValueFrom(
    AlertOb({
      title: $st('multi_bonus_exit_title'),
      content: `${$st('multi_bonus_exit_content')}\n\n${$st('multi_bonus_exit_content2')}`,
      okText: $st('multi_bonus_exit_confirm'),
    }),
    { defaultValue: false },
  );
  if (isBonusDropped) selectInvestmentSource(ownBalance);
  return isBonusDropped;
};
