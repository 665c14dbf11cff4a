import { View } from 'react-native';
import type { Observable } from 'rxjs';
import { $st, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { CheckWarning } from '@/change/checks';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { ForwardLink } from '@/component/button/ForwardLink';
import { type PricedOrder, PriceSheet } from './PriceSheet';

export interface FarPrice extends PricedOrder {
  price: string;
  /** Turns the form into one for a trigger order at this price. The order is not sent. */
  toTrigger?: () => void;
  /** Called with the button that the user taps. Not called if the sheet is swiped away or `toTrigger` is chosen. */
  onDecision?: (isConfirmed: boolean) => void;
}

const TriggerLink = ({ onPress }: { onPress: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.link}>
      <ForwardLink text={st('far_price_to_trigger')} onPress={onPress} />
    </View>
  );
};

const confirmPrice = ({ toTrigger, onDecision, ...order }: FarPrice): Observable<boolean> =>
  showQuestion<boolean>(
    presentInSheet(),
    ({ answer, close }) => (
      <PriceSheet
        {...order}
        title={$st('price_confirmation')}
        text={$st(order.side === 'BUY' ? 'far_price_text_buy' : 'far_price_text_sell')}
        confirmText={$st(order.side === 'BUY' ? 'far_price_buy' : 'far_price_sell')}
        onCancel={() => {
          onDecision?.(false);
          close();
        }}
        onConfirm={() => {
          onDecision?.(true);
          answer(true);
        }}
      >
        {toTrigger && (
          <TriggerLink
            onPress={() => {
              close();
              toTrigger();
            }}
          />
        )}
      </PriceSheet>
    ),
    { answerIfClosed: false },
  );

/** Warns of a limit order beyond the market price, which would trade at once. */
export const farPriceWarning = (order: FarPrice): CheckWarning => ({
  // A new price needs a new confirmation.
  about: `farPrice/${order.price}`,
  ask: () => confirmPrice(order),
});

const styles = createStyles(() => ({
  link: { alignItems: 'flex-start' },
}));
