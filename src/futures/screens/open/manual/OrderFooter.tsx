import { type ReactNode, useEffect, useId } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FractionPicker } from '@/component/choice/FractionPicker';
import { describedByError } from '@/component/form/describedByError';
import { ErrorText } from '@/component/text/ErrorText';
import { exitModes } from '@/futures/exits/exitModes';
import type { BBOState } from '@/futures/screens/bestPrice/useBBOState';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { ExitField } from './ExitField';
import { OrderButtons } from './OrderButtons';
import type { OrderEntry } from './orderEntry';
import { OrderFigures } from './OrderFigures';
import { useOrderFooter } from './useOrderFooter';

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
  onAmountError: (amountError: string | undefined) => void;
  /** Shown below the slider, which belongs to the amount above. */
  children: ReactNode;
}

/**
 * The part of the order form that depends on the market price: the slider for the amount, the take-profit and the stop-loss (the
 * "exits"), the order's figures and the buttons. Separate, so that price updates don't render the fields above.
 */
export const OrderFooter = ({ errorId, onAmountError, children, ...props }: Props) => {
  const { symbol, title } = props;
  const style = useStyle(styles);
  const st = useStr();
  const hasAccount = useHasFuturesAccount();
  /** The user prefers a slider or buttons. */
  const kind = useAppPreferences('futuresPercentageRateSetting');
  const footer = useOrderFooter(props);
  const { exits, isReady, amountError } = footer;
  const exitErrorId = useId();
  const exitError = exits.shown.find(({ problem }) => problem)?.problem?.message;
  useEffect(() => onAmountError(amountError), [onAmountError, amountError]);
  return (
    <View style={style.container}>
      <FractionPicker
        label={st('futures_share')}
        kind={kind}
        share={footer.share}
        onChange={footer.takeShare}
        disabled={!isReady || !footer.canTakeShare}
      />
      {children}
      {/* Exits can be entered as a return on the margin, which depends on the leverage. So the fields appear when it is loaded. Users
      without a futures account see them at once, as they have no leverage to load. */}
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
            summary={exits.summaryOf(exit)}
            onMore={exits.openMore}
          />
        ) : (
          <View key={exit.mode} style={style.exit} />
        ),
      )}
      {/* The order would only close an existing position, and open none that exits could close. */}
      {exits.areIgnored && <Text style={style.note}>{st('futures_exits_none_reducing')}</Text>}
      {/* Only one error is shown at a time. Screen readers find the field that it belongs to by its id. */}
      {(exitError ?? amountError) && (
        <ErrorText id={exitError ? exitErrorId : errorId} style={style.error}>
          {exitError ?? amountError}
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
}));
