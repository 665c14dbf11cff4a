import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { tell } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toastPosition } from '@/component/toast/toast';
import { codeOf } from '../../money/earnErrors';

/** Up to which level users must have proved who they are before an activity's money is settled, by the refusal. */
const levels = new Map([
  ['40300931', 1],
  ['40300932', 2],
]);

const tellLevel = (level: number) =>
  tell(inSheet([320]), ({ answer, leave }) => (
    <SheetFrame
      title={$st('dcfm_activity_take_profit_2kyc_err_title')}
      actions={[
        { text: $st('button_cancel'), onPress: leave },
        { text: $st('account_kyc_go_certify'), onPress: answer(() => navigate('KycResultPage')) },
      ]}
    >
      {$st('dcfm_activity_take_profit_2kyc_err_desc', { level })}
    </SheetFrame>
  ));

/** Tells what has been paid, and what stands in the way of the rest. */
export const tellCollected = (end: End) => {
  const level = end.end === 'refused' ? levels.get(String(codeOf(end.error))) : undefined;
  if (level) tellLevel(level);
  else tellEnd($st('dual_collected'))(end);
  if (end.end !== 'accepted' && end.done)
    toastPosition($st('dual_collected_some', { count: end.done }), 'bottom', 4000);
};
