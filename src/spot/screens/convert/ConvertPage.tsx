import ChevronDown from 'lucide-react-native/icons/chevron-down';
import History from 'lucide-react-native/icons/history';
import { ScrollView, Text, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { SignInUpView } from '@/account/views/SignInUpView';
import { navigate } from '@/base/route/navigation';
import { useSlice } from '@/base/store/useSlice';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { lazyView } from '@/component/view/lazyView';
import { LoadingView } from '@/component/view/LoadingView';
import { exchangeSymbolInfo } from '@/market/selection/selectedSymbols';

const form = lazyView(
  async () => {
    const [{ SwapForm }] = await Promise.all([import('@/wallet/screens/swap/SwapForm'), loadTexts('wallet')]);
    return SwapForm;
  },
  { name: 'convert', fallback: <LoadingView size={24} /> },
);

/** Turns one coin of the chosen pair into the other one. */
export default function ConvertPage() {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const isSignedIn = useIsLogin();
  const symbol = useSlice(exchangeSymbolInfo);
  if (!symbol) return <LoadingView size={24} />;
  return (
    <ScrollView style={style.page} contentContainerStyle={style.content} keyboardShouldPersistTaps="handled">
      <View style={style.bar}>
        <TouchableOpacity role="button" onPress={() => navigate('symbolPicker')} style={style.picker}>
          <Text style={style.pair}>
            {symbol.baseDisplay}/{symbol.quoteDisplay}
          </Text>
          <ChevronDown size={20} color={accent} />
        </TouchableOpacity>
        {isSignedIn && (
          <TouchableOpacity
            aria-label={st('convert_history')}
            onPress={() => navigate('dwHistory', { type: 'conversion' })}
            style={style.icon}
          >
            <History size={20} color={accent} />
          </TouchableOpacity>
        )}
      </View>
      {isSignedIn ? (
        <form.View key={symbol.symbol} symbol={symbol} side="buy" />
      ) : (
        <SignInUpView text={st('convert_sign_in')} />
      )}
    </ScrollView>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { paddingHorizontal: 16, paddingBottom: 24, gap: 12 },
  bar: { flexDirection: 'row', alignItems: 'center' },
  picker: { flex: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  pair: { fontSize: 20, lineHeight: 28, fontWeight: '600', color: t.accent },
}));
