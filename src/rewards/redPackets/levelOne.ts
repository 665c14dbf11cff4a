import { navigate } from '@/base/route/navigation';
import type { Translate } from '@/base/texts/translate';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import type { Theme } from '@/base/theme/theme';
import { commonAlertShow } from '@/component/alert/commonAlert';

/** The way to the first identity level, for those who lack it. */
export const askForLevelOne = ($st: Translate, theme: Theme, content = $st('red_packet_kyc1_setting_tip')) =>
  commonAlertShow({
    $st,
    theme,
    title: $st('first_level_1_kyc'),
    content,
    cancelTitle: $st('trading_discard'),
    confirmTitle: $st('trade_enter'),
    confirmActon: () => navigate('KYC_LEVEL_ONE_APPLY'),
    defaultSnapPoints: [310],
  });

export const useNavigationToKyc1Settings = (content?: string) => {
  const st = useStr();
  const theme = useTheme();
  return () => askForLevelOne(st, theme, content);
};
