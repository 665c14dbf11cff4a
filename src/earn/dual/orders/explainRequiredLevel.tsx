import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/** Explains which verification level is needed for collecting the profit of trial money, and offers to start it. */
export const explainRequiredLevel = (level: number) =>
  showDialog(presentInSheet(), ({ answerWith, close }) => (
    <SheetFrame
      title={$st('dcfm_activity_take_profit_2kyc_err_title')}
      actions={[
        { text: $st('button_cancel'), onPress: close },
        { text: $st('account_kyc_go_certify'), onPress: answerWith(() => navigate('KycResultPage')) },
      ]}
    >
      {$st('dcfm_activity_take_profit_2kyc_err_desc', { level })}
    </SheetFrame>
  ));
