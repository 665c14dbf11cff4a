import { isExempt } from '@/account/kyc/kycRules';
import { refreshKycData, useKycData } from '@/account/kyc/kycSlice';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { StartBot } from '@/bot/create/startBot';
import { presentInSheet } from '@/component/alert/presenters';
import { showExplanation } from '@/component/alert/showExplanation';
import { showDialog } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { Bonus } from '@/rewards/bonuses/bonuses';
import { KYCView } from '@/rewards/views/KYCView';

/**
 * Wraps the start of a grid that is paid for by a bonus. If the bonus requires a higher identity level, it shows a link to the
 * verification instead.
 */
export const useStartWithBonus = (): ((bonus: Bonus, start: StartBot) => StartBot) => {
  const st = useStr();
  const num = useNum();
  const kycData = useKycData();
  // `NaN` until the user's identity level is loaded.
  const level = Number(kycData?.kycLevel);
  return (bonus, start) => {
    const { bonus_copywriting, bonus_amount, bonus_coin, kyc_level } = bonus;
    if (!kyc_level || kyc_level <= level || isExempt(kycData)) return start;
    return async () => {
      if (Number.isNaN(level)) {
        // The initial request may have failed, so it is repeated for the next attempt.
        refreshKycData({ origin: 'bonus' });
        showExplanation({ title: st('warning'), content: st('KYC_loading_please_wait') });
        // `done` is the number of requests that were accepted.
        return { status: 'stopped', done: 0 };
      }
      showDialog(presentInSheet(), ({ answerWith, close }) => (
        <SheetFrame
          title={st('bonus_grid_identity')}
          actions={[
            { text: st('button_cancel'), onPress: close },
            { text: st('account_kyc_go_certify'), onPress: answerWith(() => navigate('KycResultPage')) },
          ]}
        >
          <KYCView
            bonusInfo={bonus}
            descText={st('gf_fortunes_collected_kyc_desc', {
              from: bonus_copywriting,
              value: num(bonus_amount, { precision: 2, coin: bonus_coin }),
              level: kyc_level,
            })}
          />
        </SheetFrame>
      ));
      return { status: 'stopped', done: 0 };
    };
  };
};
