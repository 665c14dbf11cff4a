/*
 * Asks in a sheet whether an order with a limit beyond the market should still go out. askFarPrice
 * passes the pair, side and price to FarPriceSheet, which shows the limit beside the latest price
 * from the ticker. Confirming answers true, while cancelling or taking the link to a trigger order
 * leaves the sheet, for which ifLeft gives false. The link is drawn only when toTrigger is passed,
 * and the number handed to inSheet then rises from 310 to 360.
 */
import { Text, View } from 'react-native';
import type { Observable } from 'rxjs';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { ForwardLink } from '@/component/button/ForwardLink';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useTicker } from '@/market/ticker/useTicker';
import { localNumber } from '@/network/number/localNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';

export interface FarPrice {
  pair: { base: string; quote: string };
  side: 'BUY' | 'SELL';
  /** The limit. */
  price: string;
  /** Makes the form one of a trigger order at that price. The order is not sent. */
  toTrigger?: () => void;
  /** Hears which button was tapped, if any was. */
  onAnswer?: (isYes: boolean) => void;
}

/**
 * onAnswer stays behind in askFarPrice, which calls it from the two button handlers it builds for
 * the sheet.
 */
interface SheetProps extends Omit<FarPrice, 'onAnswer'> {
  onCancel: () => void;
  onConfirm: () => void;
}

const FarPriceSheet = ({ pair, side, price, toTrigger, onCancel, onConfirm }: SheetProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const locale = useLocale();
  const latest = useTicker({ ...pair, isActive: true })?.latest;
  // Only undefined turns into dashes, so a price of 0 is still formatted as a number.
  const shown = (value?: string | number) =>
    value === undefined ? '--' : localNumber(new SafeDecimal(value).toFixed(), locale);
  const isBuy = side === 'BUY';
  return (
    <SheetFrame
      title={st('far_price_title')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st(isBuy ? 'far_price_buy' : 'far_price_sell'), onPress: onConfirm },
      ]}
    >
      <Text style={style.text}>{st(isBuy ? 'far_price_text_buy' : 'far_price_text_sell')}</Text>
      <ParamsList
        data={[
          { title: st('far_price_limit'), value: shown(price) },
          { title: st('far_price_latest'), value: shown(latest) },
        ]}
      />
      {toTrigger && (
        <View style={style.place}>
          <ForwardLink text={st('far_price_to_trigger')} onPress={toTrigger} />
        </View>
      )}
    </SheetFrame>
  );
};

/** A limit beyond the market trades at once. Only a yes sends the order. */
export const askFarPrice = ({ toTrigger, onAnswer, ...order }: FarPrice): Observable<boolean> =>
  ask<boolean>(
    inSheet([toTrigger ? 360 : 310]),
    ({ answer, leave }) => (
      <FarPriceSheet
        {...order}
        onCancel={() => {
          // Reported from the button itself, so leaving the sheet by the link or in some other way
          // never calls onAnswer.
          onAnswer?.(false);
          leave();
        }}
        onConfirm={() => {
          onAnswer?.(true);
          // answer(true) returns a function; the second pair of parentheses is what gives the
          // answer.
          answer(true)();
        }}
        toTrigger={
          toTrigger &&
          (() => {
            // The question is left before toTrigger changes the form, so this order is given up
            // first.
            leave();
            toTrigger();
          })
        }
      />
    ),
    { ifLeft: false },
  );

const styles = createStyles((t) => ({
  text: { marginBottom: 8, fontSize: 14, lineHeight: 20, color: t.secondary },
  place: { alignItems: 'flex-start' },
}));
