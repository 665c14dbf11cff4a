/*
 * Asks once more, in a sheet, whether an order that was already confirmed should go out. askHeld
 * spreads the order into HeldSheet, which sets the amount and limit beside the latest ticker
 * price, so that the choice is made on a price that keeps up with the market. Confirming answers
 * true; leaving the sheet, by the cancel button or otherwise, falls to the ifLeft value, false.
 */
import { Text } from 'react-native';
import type { Observable } from 'rxjs';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useTicker } from '@/market/ticker/useTicker';
import { localNumber } from '@/network/number/localNumber';

/**
 * Both amount and price may be absent. Their rows then get undefined as value, whereas a missing
 * latest price is shown as dashes.
 */
interface HeldOrder {
  pair: { base: string; quote: string; baseDisplay: string };
  side: 'BUY' | 'SELL';
  /** In the base coin. */
  amount?: string;
  /** The limit. */
  price?: string;
}

interface Props extends HeldOrder {
  /**
   * Receives leave itself, so cancelling and leaving the sheet are one and the same here.
   */
  onCancel: () => void;
  /**
   * Receives the function that answer(true) returns: it is built at render and gives the answer
   * only when the button is tapped.
   */
  onConfirm: () => void;
}

const HeldSheet = ({ pair, side, amount, price, onCancel, onConfirm }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const locale = useLocale();
  // base and quote pick the ticker, while baseDisplay is only the unit written after the amount.
  const { base, quote, baseDisplay } = pair;
  const latest = useTicker({ base, quote, isActive: true })?.latest;
  return (
    <SheetFrame
      title={st('order_held_title')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st(side === 'BUY' ? 'far_price_buy' : 'far_price_sell'), onPress: onConfirm },
      ]}
    >
      <Text style={style.text}>{st('order_held_text')}</Text>
      <ParamsList
        data={[
          { title: st('orders_amount'), value: amount && `${localNumber(amount, locale)} ${baseDisplay}` },
          { title: st('far_price_limit'), value: price && localNumber(price, locale) },
          {
            title: st('far_price_latest'),
            value: latest === undefined ? '--' : localNumber(String(latest), locale),
          },
        ]}
      />
    </SheetFrame>
  );
};

/** The user has confirmed an order, which may have taken long: whether it goes out is asked anew, at the price of now. */
export const askHeld = (order: HeldOrder): Observable<boolean> =>
  ask<boolean>(
    inSheet([310]),
    ({ answer, leave }) => <HeldSheet {...order} onCancel={leave} onConfirm={answer(true)} />,
    { ifLeft: false },
  );

const styles = createStyles((t) => ({
  text: { marginBottom: 8, fontSize: 14, lineHeight: 20, color: t.secondary },
}));
