import { memo } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { refetchTradeTerms } from '@/futures/open/useFutureTradeParams';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { AccountButton } from '@/futures/screens/open/AccountButton';
import { ShareOrder } from '@/futures/screens/open/ShareOrder';
import { TransferButton } from '@/futures/screens/open/TransferButton';
import type { SharedOrder } from '@/futures/share/orderPoster';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { type OrderEntry, priceFieldsOf } from './orderEntry';
import type { FooterProps } from './OrderFigures';

/** Prices of an order that the user shares with others, who can copy it. */
const sharedPricesOf = (
  { kind, isThenLimit, triggerPrice, low, high }: OrderEntry,
  price?: string,
): Pick<SharedOrder, 'price' | 'triggerPrice'> => {
  if (kind === 'grid') return { price: { low, high } };
  if (kind === 'trigger') return { triggerPrice, price: isThenLimit ? price : undefined };
  return { price };
};

interface SendProps {
  title: string;
  side: OrderEntry['side'];
  isBusy: boolean;
  isBlocked: boolean;
  onPress: () => void;
}

/** Memoized: typing and price updates don't render it. */
const SendButton = memo(({ title, side, isBusy, isBlocked, onPress }: SendProps) => {
  const style = useStyle(styles);
  return (
    <VButton
      type={VButtonType.primary}
      text={title}
      loading={isBusy}
      disabled={isBlocked}
      onPress={onPress}
      style={[style.button, !isBlocked && (side === 'BUY' ? style.buy : style.sell)]}
    />
  );
});

/** The submit button, or a button for what is missing, such as an account or funds. */
export const OrderButtons = ({ symbol, footer, title }: FooterProps & { title: string }) => {
  const st = useStr();
  // `isReady`: the data of the account and the pair is loaded. `isBlocked`: the leverage is being changed, or a price is missing.
  const { entry, size, form, isReady, isOrdering, isBlocked, isEmpty: hasNoFunds, submit } = footer;
  const style = useStyle(styles);
  const hasShareButton = useAppPreferences('shareParamsFollowOrder');
  const send = useStableCallback(() => void submit());
  if (!useHasFuturesAccount()) return <AccountButton />;
  if (hasNoFunds) return <TransferButton topUp={footer.topUp} />;
  const { side, isClosing } = entry;
  // Without its price, the order would be shared as a market order.
  const hasPrices = priceFieldsOf(entry).every((field) => Number(entry[field]) > 0);
  const sharedOrder =
    hasPrices && size.quantity.greaterThan(0)
      ? { symbol, side, amount: size.quantity.toFixed(), ...sharedPricesOf(entry, form.price), isClosing }
      : undefined;
  return (
    <>
      <View style={style.buttons}>
        <SendButton
          title={title}
          side={side}
          isBusy={isOrdering}
          // While an order is being sent (`isOrdering`), the button shows a loading ring, and doesn't look disabled.
          isBlocked={isBlocked || (!isReady && !isOrdering)}
          onPress={send}
        />
        {hasShareButton && <ShareOrder order={sharedOrder} />}
      </View>
      {!isReady && (
        <MissingDataNotice
          text={st('error_code_FIGURE_UNKNOWN')}
          onRetry={() => refetchTradeTerms(symbol.symbol)}
        />
      )}
    </>
  );
};

const styles = createStyles((t) => ({
  buttons: { flexDirection: 'row', gap: 8 },
  button: { flex: 1, paddingHorizontal: 8 },
  buy: { backgroundColor: t.c_increase_1 },
  sell: { backgroundColor: t.c_decrease_1 },
}));
