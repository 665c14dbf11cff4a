import { ScrollView, StyleSheet } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { loadTexts } from '@/base/texts/loadTexts';
import { useStr } from '@/base/texts/translate';
import { lazyView } from '@/component/loading/lazyView';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { LoadingView } from '@/component/loading/LoadingView';
import { SnarlowUtils } from '@/market/meme/SnarlowUtils';
import { useMemeTradeSymbol } from '@/market/meme/useMemeTradeSymbol';

const { View: SpotOrderHistory } = lazyView(
  async () => {
    const [history] = await Promise.all([
      import('@/spot/screens/orders/SpotOrderHistory'),
      loadTexts('spot'),
    ]);
    return history.SpotOrderHistory;
  },
  { name: 'memeHistory', fallback: <LoadingView />, Problem: LoadErrorButton },
);

/** Page with the user's spot orders of one meme coin: the one that is selected on the quick-trade page. */
export default function MemeHistoryPage() {
  // Selects from meme coins only: the quick-trade page also offers tokens of US stocks.
  // `isPairUndecided`: the user has selected no coin yet, and the suggested one still depends on prices that are loading.
  const { symbolInfo, isPairUndecided } = useMemeTradeSymbol(SnarlowUtils.isSnarlow);
  return (
    <SignedInPage title={useStr()('meme_history')}>
      <ScrollView contentContainerStyle={styles.page}>
        {symbolInfo && !isPairUndecided ? <SpotOrderHistory symbol={symbolInfo} /> : <LoadingView />}
      </ScrollView>
    </SignedInPage>
  );
}

const styles = StyleSheet.create({ page: { paddingHorizontal: 16, paddingBottom: 24 } });
