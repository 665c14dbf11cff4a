/*
 * Loads a strategy by the id in the route and shows its traded pairs as a group of radio buttons
 * with live prices. A tap on a row stores the pair in the page, which passes the result back down
 * as the mark of the chosen row. The footer button hands the strategy and the chosen pair to
 * `openSmartCopyForm`. Until the strategy is there, a loading or error view with a retry takes the
 * place of both.
 */
import Check from 'lucide-react-native/icons/check';
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { type Pair, useCopyTradeStrategyInfo } from '@/community/strategies/strategy';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageFooter } from '@/component/page/PageFooter';
import { PageHeader } from '@/component/page/PageHeader';
import { useSymbol } from '@/market/catalogue/useSymbols';
import { coinName } from '@/market/pair/coinName';
import { useRowTicker } from '@/market/ticker/useDisplayedTicker';
import { PriceText } from '@/market/views/pair/PriceText';
import { openSmartCopyForm } from './startSmartCopy';

interface RowProps {
  pair: Pair;
  isChosen: boolean;
  onChoose: () => void;
}

/**
 * Holds no choice of its own: the page decides which row is chosen. As a component per pair, it
 * can call the symbol and ticker hooks once for each, which a loop in the page couldn't do safely.
 */
const CoinRow = ({ pair, isChosen, onChoose }: RowProps) => {
  const style = useStyle(styles);
  const { velkor } = useTheme();
  // May be missing, in which case the row leaves out the price but can still be chosen.
  const symbol = useSymbol(pair.base, pair.quote);
  // `true`: subscribes to live prices.
  const ticker = useRowTicker(pair, true);
  return (
    <TouchableOpacity role="radio" aria-checked={isChosen} onPress={onChoose} style={style.row}>
      <IconCoinMarket target={coinName(pair.base)} size={32} />
      <Text style={style.coin}>{coinName(pair.base)}</Text>
      {symbol && <PriceText symbol={symbol} ticker={ticker} />}
      <View style={style.mark}>{isChosen && <Check size={20} color={velkor} />}</View>
    </TouchableOpacity>
  );
};

/** Lets the user choose the coin that a new bot trades by the signals of a strategy. */
export default function StrategyChooseCoin() {
  // The fallbacks cover a page opened without parameters, since destructuring undefined would
  // throw.
  const { strategyId = '' } = useParams('StrategyChooseCoin') ?? {};
  const st = useStr();
  const style = useStyle(styles);
  const { data: strategy, error, refetch } = useCopyTradeStrategyInfo(strategyId);
  // Stays undefined until the user taps a row, so it tells a real choice from the default.
  const [selectedPair, selectPair] = useState<Pair>();
  // Derived on each render, so the default appears as soon as the strategy has loaded. With BTC
  // and ETH traded, BTC is marked until a tap on ETH. Without traded pairs this is undefined, and
  // the footer with its button is left out.
  const pair = selectedPair ?? strategy?.tradedPairs[0];
  return (
    <View style={style.page}>
      <PageHeader title={st('strategy_choose_coin')} />
      {strategy ? (
        <>
          <ScrollView style={style.page} contentContainerStyle={style.content}>
            <View role="radiogroup" aria-label={st('strategy_choose_coin')}>
              {strategy.tradedPairs.map((option) => (
                <CoinRow
                  key={option.base}
                  pair={option}
                  isChosen={option.base === pair?.base}
                  onChoose={() => selectPair(option)}
                />
              ))}
            </View>
          </ScrollView>
          {pair && (
            <PageFooter>
              <VButton
                type={VButtonType.primary}
                block
                text={st('strategy_choose_coin_button', { coin: coinName(pair.base) })}
                onPress={() => openSmartCopyForm(strategy, pair)}
              />
            </PageFooter>
          )}
        </>
      ) : (
        <PageLoadingOrError isLoading={!error} error={error} onRetry={refetch} />
      )}
    </View>
  );
}

/**
 * `mark` has the width of the check icon and is present in unchosen rows too, so prices don't
 * shift when the choice moves.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { paddingHorizontal: 16, paddingBottom: 24 },
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12 },
  coin: { flex: 1, ...font.large, fontWeight: '600', color: t.accent },
  mark: { width: 20 },
}));
