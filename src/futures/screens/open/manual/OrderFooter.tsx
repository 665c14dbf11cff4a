import { memo, type ReactNode, useEffect, useId } from 'react';
import { Text, View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { describedByError } from '@/component/form/describedByError';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { ErrorText } from '@/component/text/ErrorText';
import { exitModes } from '@/futures/exits/exitModes';
import { refetchTradeTerms } from '@/futures/open/useFutureTradeParams';
import type { BBOState } from '@/futures/screens/bestPrice/useBBOState';
import { OrderFigureRows } from '@/futures/screens/components/OrderFigureRows';
import { useFeeText } from '@/futures/screens/components/useFeeText';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { explainLiquidation } from '@/futures/screens/liquidation/explainLiquidation';
import { AccountButton } from '@/futures/screens/open/AccountButton';
import { ShareOrder } from '@/futures/screens/open/ShareOrder';
import { TransferButton } from '@/futures/screens/open/TransferButton';
import type { SharedOrder } from '@/futures/share/orderPoster';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { localNumber } from '@/network/number/localNumber';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { ExitField } from './ExitField';
import { type OrderEntry, priceFieldsOf } from './orderEntry';
import { useFigureTexts } from './useFigureTexts';
import { useOrderFooter } from './useOrderFooter';

/** Prices that copies of a shared order must wait for. */
const sharedPricesOf = (
  { kind, isThenLimit, triggerPrice, low, high }: OrderEntry,
  price?: string,
): Pick<SharedOrder, 'price' | 'triggerPrice'> => {
  if (kind === 'grid') return { price: { low, high } };
  return kind === 'trigger' ? { triggerPrice, price: isThenLimit ? price : undefined } : { price };
};

interface FooterProps {
  symbol: ExchangeSymbol;
  /**
   * `isReady`: the account and the pair's leverage and limits are loaded. `isEmpty`: the account has no funds for the pair.
   * `topUp`: the quickest way to add funds.
   */
  footer: ReturnType<typeof useOrderFooter>;
}

/** Size, cost and fee of the order, as selected in the settings. */
const OrderFigures = ({ symbol, footer }: FooterProps) => {
  const { entry, figures, size, feeType, form, isReady, topUp } = footer;
  const st = useStr();
  const locale = useLocale();
  const hasAccount = useHasFuturesAccount();
  const showsAmount = useAppPreferences('showOrderAmount');
  const showsCost = useAppPreferences('showOrderCost');
  const feeText = useFeeText(symbol);
  const { inQuote, balanceOf, costOf, liquidationOf } = useFigureTexts(symbol);
  const transfer = useStableCallback(() => {
    getTradeDependencyInstance().report('futures_trade_transfer_click');
    topUp.onPress();
  });
  // Without a price, the amount can't be converted.
  const { quantity, tradePrice } = size;
  const hasAmount = quantity.greaterThan(0);
  const coins = hasAmount ? localNumber(quantity.toFixed(), locale) : '--';
  const quantityRow = [st('futures_amount'), `${coins} ${symbol.baseDisplay}`] as const;
  const orderValue = hasAmount && !tradePrice.isZero() ? quantity.times(tradePrice) : undefined;
  const value = [st('futures_amount_value'), inQuote(orderValue)] as const;
  /** The amount in the units that the user didn't type. */
  const converted = { base: [value], quote: [quantityRow], cost: [quantityRow, value] }[entry.investSide];
  const orderFigures = hasAmount ? figures : undefined;
  const cost = [st('trade_wallet_total_cost'), costOf(orderFigures)] as const;
  return (
    <OrderFigureRows
      onTransfer={hasAccount ? transfer : undefined}
      figures={[
        [st('balance_available_title'), balanceOf(isReady ? form.available : undefined)],
        ...(showsAmount ? converted : []),
        // The typed cost isn't repeated, except for split orders, where it is the cost of each part.
        ...(showsCost && (entry.investSide !== 'cost' || entry.kind === 'grid') ? [cost] : []),
        [st('futures_fee_estimate'), feeText(orderValue, feeType)],
        [st('est_liq_price'), liquidationOf(entry.side, orderFigures), explainLiquidation],
      ]}
    />
  );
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
const OrderButtons = ({ symbol, footer, title }: FooterProps & { title: string }) => {
  const st = useStr();
  const { entry, size, form, isReady, isOrdering, isBlocked, submit } = footer;
  const style = useStyle(styles);
  const isShared = useAppPreferences('shareParamsFollowOrder');
  const send = useStableCallback(() => void submit());
  if (!useHasFuturesAccount()) return <AccountButton />;
  if (footer.isEmpty) return <TransferButton topUp={footer.topUp} />;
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
          // While an order is being sent, the button shows a ring instead of looking disabled.
          isBlocked={isBlocked || !(isOrdering || isReady)}
          onPress={send}
        />
        {isShared && <ShareOrder order={sharedOrder} />}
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

interface Props {
  symbol: ExchangeSymbol;
  entry: OrderEntry;
  /** Whether the price comes from the order book, and from which level ("BBO": best bid and offer). */
  bboState: BBOState;
  title: string;
  change: (part: Partial<OrderEntry>) => void;
  /** Id of the error message for the amount field, which is above. */
  errorId: string;
  /** Called when the error message for the amount changes. */
  onComplaint: (complaint: string | undefined) => void;
  /** Shown below the slider, which belongs to the amount above. */
  children: ReactNode;
}

/** The part of the form that depends on the market. Separate, so that price updates don't render the fields above. */
export const OrderFooter = ({ errorId, onComplaint, children, ...props }: Props) => {
  const { symbol, title } = props;
  const style = useStyle(styles);
  const st = useStr();
  const hasAccount = useHasFuturesAccount();
  /** The user prefers a slider or buttons. */
  const kind = useAppPreferences('futuresPercentageRateSetting');
  const footer = useOrderFooter(props);
  const { exits, isReady, complaint } = footer;
  const exitErrorId = useId();
  const exitError = exits.shown.find(({ problem }) => problem)?.problem?.message;
  useEffect(() => onComplaint(complaint), [onComplaint, complaint]);
  return (
    <View style={style.container}>
      <FractionPicker
        label={st('futures_share')}
        kind={kind}
        share={footer.share}
        onChange={footer.takeShare}
        disabled={!isReady || !footer.canTake}
      />
      {children}
      {/* Returns depend on the leverage, so exits wait until it is loaded. Without an account, it never is. */}
      {exits.shown.map(({ exit, problem }) =>
        isReady || !hasAccount ? (
          <ExitField
            key={exit.mode}
            exit={exit}
            positionToExit={exits.positionToExit}
            onChange={exits.change}
            label={st(exitModes[exit.mode].title)}
            isError={problem !== undefined}
            explained={describedByError(exitErrorId, problem?.message)}
            how={exits.howOf(exit)}
            onMore={exits.openMore}
          />
        ) : (
          <View key={exit.mode} style={style.exit} />
        ),
      )}
      {exits.isReducing && <Text style={style.note}>{st('futures_exits_none_reducing')}</Text>}
      {(exitError ?? complaint) && (
        <ErrorText id={exitError ? exitErrorId : errorId} style={style.error}>
          {exitError ?? complaint}
        </ErrorText>
      )}
      <OrderFigures symbol={symbol} footer={footer} />
      <OrderButtons symbol={symbol} footer={footer} title={title} />
    </View>
  );
};

const styles = createStyles((t) => ({
  container: { gap: 8 },
  // Same height as the field that replaces it.
  exit: { height: 68, borderRadius: corner.control, backgroundColor: t.bgSub },
  error: { ...font.label, color: t.error },
  note: { ...font.label, color: t.secondary },
  buttons: { flexDirection: 'row', gap: 8 },
  button: { flex: 1, paddingHorizontal: 8 },
  buy: { backgroundColor: t.c_increase_1 },
  sell: { backgroundColor: t.c_decrease_1 },
}));
