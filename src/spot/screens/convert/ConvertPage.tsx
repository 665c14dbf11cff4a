/*
 * Shows the conversion form for the selected spot pair, or a sign-in view to users who aren't
 * signed in. The pair comes from a shared slice and goes to both the surrounding page and the
 * form, while a lazy view brings in the form itself.
 */
import History from 'lucide-react-native/icons/history';
import { useIsLogin } from '@/account/state/accountHooks';
import { SignInUpView } from '@/account/views/SignInUpView';
import { navigate } from '@/base/route/navigation';
import { useSlice } from '@/base/store/useSlice';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { FormScope } from '@/component/form/FormScope';
import { lazyView } from '@/component/loading/lazyView';
import { LoadingView } from '@/component/loading/LoadingView';
import { exchangeSymbolInfo } from '@/market/selection/selectedSymbols';
import { SpotPairPage } from '@/spot/screens/page/SpotPairPage';
import { showConversionSheet } from '@/wallet/views/showConversionSheet';

const form = lazyView(
  async () => {
    // Waits for the form and its `wallet` texts in parallel, so that the form isn't handed over
    // before its texts are there. If either fails, the whole load fails.
    const [{ ConversionForm }] = await Promise.all([
      import('@/wallet/screens/conversion/ConversionForm'),
      loadTexts('wallet'),
    ]);
    return ConversionForm;
  },
  { name: 'convert', fallback: <LoadingView size={24} /> },
);

/** Converts between the two coins of the selected pair. */
export default function ConvertPage() {
  const st = useStr();
  const isSignedIn = useIsLogin();
  const symbol = useSlice(exchangeSymbolInfo);
  // Has to stay below the hooks, as React needs the same hooks in each render.
  if (!symbol) return <LoadingView size={24} />;
  const history = {
    label: st('convert_history'),
    Icon: History,
    onPress: () => navigate('dwHistory', { type: 'conversion' }),
  };
  // The form's `key` remounts it when the pair changes, so its component state doesn't carry over
  // to another pair.
  return (
    <SpotPairPage symbol={symbol} actions={isSignedIn ? [history] : []}>
      {isSignedIn ? (
        <FormScope subject={symbol.symbol}>
          {/* `openConversion` opens the conversion for another pair if the balance is empty. */}
          <form.View key={symbol.symbol} symbol={symbol} side="buy" openConversion={showConversionSheet} />
        </FormScope>
      ) : (
        <SignInUpView text={st('convert_sign_in')} />
      )}
    </SpotPairPage>
  );
}
