/*
 * Renders the footer of a pair's page: one primary button that names the pair and hands it to
 * `openTrade` when pressed. The page passes `tradeBarHeight` to `useMainContainerUI`, and the
 * offset it gets back arrives here as bottom padding.
 */
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';
import { openTrade } from './openTrade';

/** Without `bottomOffset`. The page reserves this space below its content. */
export const tradeBarHeight = 64;

interface Props {
  symbol: ExchangeSymbol;
  /** Space below the button. */
  bottomOffset: number;
}

/** Footer with the button for trading a pair. */
export const TradeBar = ({ symbol, bottomOffset }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={[style.bar, { paddingBottom: bottomOffset }]}>
      <VButton
        type={VButtonType.primary}
        text={st('coin_market_trade', { pair: displayNameOf(symbol) })}
        onPress={() => openTrade(symbol)}
      />
    </View>
  );
};

/**
 * The top padding and the border take up part of `tradeBarHeight`, so changing them means checking
 * that constant too.
 */
const styles = createStyles((t) => ({
  bar: {
    paddingHorizontal: 16,
    paddingTop: 8,
    borderTopWidth: 1,
    borderTopColor: t.divider,
    backgroundColor: t.bg,
  },
}));
