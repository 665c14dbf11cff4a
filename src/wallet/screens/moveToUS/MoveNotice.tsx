import type { StyleProp, ViewStyle } from 'react-native';
import { useKycData } from '@/account/kyc/kycSlice';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { useMoveUSConfigure } from '@/wallet/moveToUS/moveConfig';

/** Notice for users in the United States that their accounts will move to the US edition of the app. */
export const MoveNotice = ({ style }: { style?: StyleProp<ViewStyle> }) => {
  const st = useStr();
  const isAmerican = useKycData()?.kycRegion === 'USA';
  const move = useMoveUSConfigure(isAmerican);
  if (!isAmerican || !move) return null;
  return (
    <HorizontalTips
      text={move.title ?? st('move_title')}
      buttonText={st('move_notice_open')}
      onButtonPress={() => navigate('MoveUSPage')}
      style={style}
    />
  );
};
