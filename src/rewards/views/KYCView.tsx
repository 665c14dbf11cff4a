import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Bonus } from '@/rewards/bonuses/bonuses';
import { BonusTicket } from './BonusTicket';

interface Props {
  bonusInfo: Bonus;
  descText: string;
}

/** Content of a sheet that asks the user to verify the identity, which the bonus requires. `descText` names the level. */
export const KYCView = ({ bonusInfo, descText }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.column}>
      <BonusTicket bonus={bonusInfo} isOnSheet />
      <Text style={style.text}>{descText}</Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  column: { gap: 12 },
  text: { ...font.body, color: t.secondary },
}));
