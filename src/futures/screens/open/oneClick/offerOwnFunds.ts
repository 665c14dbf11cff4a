import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { chooseFunding, type Funding, own } from '@/futures/open/funding';
import type { OneClickOrderMode } from '@/futures/terms/oneClick';
import { modesByFunding } from './orderModes';

/** Asks to pay with the user's own funds if the bonus doesn't allow the mode. Returns false if the user keeps the bonus. */
export const offerOwnFunds = async (funding: Funding, mode: OneClickOrderMode): Promise<boolean> => {
  // Always true without a bonus, as the menu then only offers the modes of this funding.
  if (modesByFunding[funding.source].includes(mode)) return true;
  const isBonusDropped = await firstValueFrom(
    AlertOb({
      title: $st('multi_bonus_exit_title'),
      content: `${$st('multi_bonus_exit_content')}\n\n${$st('multi_bonus_exit_content2')}`,
      okText: $st('multi_bonus_exit_confirm'),
    }),
    { defaultValue: false },
  );
  if (isBonusDropped) chooseFunding(own);
  return isBonusDropped;
};
