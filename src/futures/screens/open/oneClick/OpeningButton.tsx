import { View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { openingLockKey } from '@/futures/open/oneClick/openOneClick';
import { ShareOrder } from '@/futures/screens/open/ShareOrder';
import type { SharedOrder } from '@/futures/share/orderPoster';
import { isWaitingMode } from '@/futures/terms/oneClick';
import { priceFormat } from '@/market/pair/priceFormat';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { useAppPreferences } from '@/order/choices/appPreferences';
import type { CustomOrderSide } from '@/order/terms';
import { useOpening } from './useOpening';
import type { useOpeningFigures } from './useOpeningFigures';

interface Props {
  side: CustomOrderSide;
  title: string;
  figures: ReturnType<typeof useOpeningFigures>;
  opening: Parameters<typeof useOpening>[0];
  /** Balance and leverage are loaded. */
  isReady: boolean;
}

/** Opens a position on one side. Below its name, the button shows a value selected in the settings. */
export const OpeningButton = ({ side, title, figures, opening, isReady }: Props) => {
  const { symbol, displayedPair, entry } = opening;
  // `level`: order book level that sets the price. `value`: size of the position in the quote coin of the traded pair.
  const { level, value } = figures;
  const num = useNum();
  const style = useStyle(styles);
  const isOpening = useBusy(openingLockKey(symbol.symbol));
  const noteKind = useAppPreferences('SFTradeButtonSetting');
  const hasShareButton = useAppPreferences('shareParamsFollowOrder');
  const open = useOpening(opening);
  const handlePress = useStableCallback(() => void open(side, title));

  const price = figures.orderPriceOf(side);
  const quantity = figures.quantityOf(side);
  const note = {
    None: undefined,
    BuySellPrice: price ? num(price, priceFormat(displayedPair)) : '--',
    LiqPrice: figures.liquidationOf(side),
  }[noteKind];
  // The price of an order book level is unknown while the book isn't live.
  const isBookPriceMissing = level !== undefined && price === undefined;
  // While a position is being sent, the button shows a ring instead of looking disabled.
  const isBlocked = !(isOpening || isReady) || isBookPriceMissing;
  const getSharedOrder = (): SharedOrder | undefined => {
    if (!hasShareButton || !quantity) return undefined;
    // Shares the amount in the displayed base coin, such as BTC. That is usually the quantity. But coin-margined pairs, which are
    // displayed as BTC/USDT, are traded as dollars with BTC as the quote coin: their quantity is in dollars, and their value in BTC.
    const isTradedAsDisplayed = displayedPair === symbol;
    const amount = isTradedAsDisplayed ? quantity : value;
    const enteredPrice = isWaitingMode(entry.mode) ? String(price) : undefined;
    return {
      symbol: displayedPair,
      side,
      amount: amount.toFixed(displayedPair.amount),
      isCoinMargined: SymbolUtils.isFuturesCMSymbol(symbol),
      ...(entry.mode === 'Trigger' ? { triggerPrice: enteredPrice } : { price: enteredPrice }),
    };
  };
  return (
    <View style={style.row}>
      <VButton
        type={VButtonType.primary}
        text={note === undefined ? title : `${title}\n${note}`}
        loading={isOpening}
        disabled={isBlocked}
        onPress={handlePress}
        style={[style.button, !isBlocked && (side === 'BUY' ? style.buy : style.sell)]}
      />
      {hasShareButton && <ShareOrder order={getSharedOrder()} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 8 },
  button: { flex: 1 },
  buy: { backgroundColor: t.c_increase_1 },
  sell: { backgroundColor: t.c_decrease_1 },
}));
