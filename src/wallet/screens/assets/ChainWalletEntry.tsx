import Wallet from 'lucide-react-native/icons/wallet';
import { Text, View } from 'react-native';
import { interceptorSwitchRoot } from '@/base/route/interceptorSwitchRoot';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';

const open = () => interceptorSwitchRoot('TrelmMain', () => {});

/** The way to what the user has outside the exchange, on the chain itself. */
export const ChainWalletEntry = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, secondary } = useTheme();
  return (
    <TouchableOpacity onPress={open} style={style.entry}>
      <Wallet size={20} color={accent} />
      <View style={style.words}>
        <Text style={style.title}>{st('assets_chain_wallet')}</Text>
        <Text style={style.text}>{st('assets_chain_wallet_text')}</Text>
      </View>
      <ForwardArrow size={20} color={secondary} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  entry: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 16,
    marginBottom: 8,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 12,
    backgroundColor: t.bgSub,
  },
  words: { flex: 1 },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
  text: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
