/*
 * Shows a card for each sale that still waits for its purchase, is being placed or has failed. The
 * cards come from the shared list in `salesInProgress`, which `sellLater` and this component both
 * feed. On mounting, and whenever the user id changes, sales that a restart interrupted are read
 * from storage into that list. A card only leads back to the same flow: trying again calls
 * `sellLater` with the id of the purchase, and closing removes the entry.
 */
import X from 'lucide-react-native/icons/x';
import { useEffect } from 'react';
import { View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { ErrorText } from '@/component/text/ErrorText';
import type { TradeProgressState } from '@/market/meme/TradeProgressState';
import { type PendingSale, removePendingSale, restorePendingSales, usePendingSales } from './salesInProgress';
import { sellLater } from './sellLater';

/** `sellLater` uses only these states. */
const texts: Partial<
  Record<TradeProgressState, 'meme_sale_waits' | 'meme_sale_placing' | 'meme_sale_failed'>
> = {
  CHECK_ORDER_POLLING: 'meme_sale_waits',
  CREATE_SELL_ORDER: 'meme_sale_placing',
  CHECK_ORDER_ERROR: 'meme_sale_failed',
  SELL_ERROR: 'meme_sale_failed',
};

/** `orderId` is that of the purchase. After a failure, the user can try again: `sellLater` places its sale only once. */
const Sale = ({ sale }: { sale: PendingSale }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { symbol, orderId, state } = sale;
  // A state without an entry in `texts` counts as waiting: its card shows the loading ring and can
  // be neither closed nor retried.
  const text = texts[state] ?? 'meme_sale_waits';
  // Both error states share one text, so comparing the text covers them together. Closing a failed
  // card also deletes its stored copy, so it doesn't return after the next restart.
  const hasFailed = text === 'meme_sale_failed';
  return (
    <View role={hasFailed ? undefined : 'status'} style={style.card}>
      <View style={style.line}>
        {!hasFailed && <LoadingRing size={20} color={secondary} />}
        <ErrorText isError={hasFailed} style={style.text}>
          {st(text, { coin: symbol.baseDisplay })}
        </ErrorText>
        {hasFailed && (
          <TouchableOpacity
            aria-label={st('common_close')}
            hitSlop={10}
            onPress={() => removePendingSale(orderId)}
            style={style.close}
          >
            <X size={16} color={secondary} />
          </TouchableOpacity>
        )}
      </View>
      {hasFailed && (
        <VButton
          text={st('common_try_again')}
          // If the user has sold some of the coins since the purchase, this only offers to sell the rest.
          onPress={() => void sellLater(symbol, orderId, { expectedSold: 0 })}
        />
      )}
    </View>
  );
};

/** Status of scheduled sales, which are placed once their purchase is filled. */
export const PendingSales = () => {
  const style = useStyle(styles);
  const sales = usePendingSales();
  const userId = useAccountInfoUserId();
  useEffect(() => {
    // The id can be missing at first, and the effect runs again once it is known. Running it twice
    // adds no duplicates, since `restorePendingSales` skips ids that are already listed.
    if (userId) restorePendingSales(userId);
  }, [userId]);
  // Has to stay below the effect: after a restart the list is empty until the effect has filled
  // it.
  if (!sales.length) return null;
  return (
    <View style={style.list}>
      {sales.map((sale) => (
        <Sale key={sale.orderId} sale={sale} />
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  list: { gap: 8 },
  card: { gap: 12, padding: 12, borderRadius: corner.card, backgroundColor: t.fill },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flex: 1, ...font.body, color: t.accent },
  close: { width: 24, height: 24, alignItems: 'center', justifyContent: 'center' },
}));
