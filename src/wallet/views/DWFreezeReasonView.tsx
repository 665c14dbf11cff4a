import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { showUnfreezeSheet } from './walletSheets';

/** The user's deposits or withdrawals are frozen, and where that can be settled. */
export const DWFreezeReasonView = ({ type }: { type: 'deposit' | 'withdraw' }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <View role="alert" style={style.row}>
      <Text style={style.text}>
        {st(type === 'deposit' ? 'thawing.deposit.frozen' : 'thawing.withdraw.frozen')}
      </Text>
      <TouchableOpacity onPress={showUnfreezeSheet} style={style.link}>
        <Text style={style.linkText}>{st('thawing.frozen.know')}</Text>
        <ForwardArrow size={16} color={accent} />
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles((t) => ({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 12,
    paddingStart: 16,
    borderRadius: 12,
    backgroundColor: t.bgInfo,
  },
  text: { flex: 1, minWidth: 160, paddingVertical: 12, fontSize: 14, lineHeight: 20, color: t.accent },
  link: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4, paddingHorizontal: 12 },
  linkText: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
}));
