import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { chooseFunding, type Funding, own } from '@/futures/open/funding';
import type { OneClickOrderMode } from '@/futures/terms/oneClick';
import { modesPaidBy } from './orderModes';

/** Who wants what a bonus can't pay for may pay with their own money. False where they rather keep to the bonus. */
export const leaveBonus = async (funding: Funding, mode: OneClickOrderMode): Promise<boolean> => {
  if (modesPaidBy[funding.source].includes(mode)) return true;
  const isLeft = await firstValueFrom(
    AlertOb({
      title: $st('multi_bonus_exit_title'),
      content: `${$st('multi_bonus_exit_content')}\n\n${$st('multi_bonus_exit_content2')}`,
      okText: $st('multi_bonus_exit_confirm'),
    }),
    { defaultValue: false },
  );
  if (isLeft) chooseFunding(own);
  return isLeft;
};
