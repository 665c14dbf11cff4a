/*
 * Lets the user pay an amount of one coin of a pair and get the other at the current price. The
 * typed text is parsed and checked against the balance and the allowed range, and only an amount
 * without a problem is quoted. The quote is polled every three seconds and yields the least amount
 * to accept, which is sent along with the conversion. After an accepted conversion the form clears
 * the sent amount and tells its owner.
 */
import ArrowUpDown from 'lucide-react-native/icons/arrow-up-down';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useAppActive } from '@/base/activity/useAppActive';
import { useTranslators } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useBusy } from '@/component/change/busy';
import { tellEnd } from '@/component/change/tellEnd';
import { withoutSent } from '@/component/change/withoutSent';
import { Card, CardItem } from '@/component/view/Card';
import { useTicker } from '@/market/ticker/useTicker';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { useQuery } from '@/network/query/useQuery';
import { useMovable } from '../../transfer/movable';
import { AmountField } from '../../views/AmountField';
import { useSwapSymbolLimit } from '../../swap/useSwapSymbolLimit';
import { readAmount } from '../../withdrawal/amount';
import {
  conversionInWork,
  conversionQuote,
  convertCoin,
  leastOf,
  type SwapFormProps,
} from '../../swap/conversion';
import { ownAmountProblem } from '../../swap/ownAmount';
import { swapRangeOf, swapRangeProblem } from '../../swap/swapLimits';

/** What the amount would bring, as often as prices change. */
const useQuote = (from: string, to: string, amount?: string) =>
  useQuery({
    ...conversionQuote({ from, to, amount: amount ?? '' }),
    enabled: amount !== undefined,
    pollEvery: 3000,
  });

/** Turns one coin of a pair into the other one, at the price of the moment. */
export const SwapForm = ({ symbol, onSwapped, ...props }: SwapFormProps) => {
  const { $st: st, $num } = useTranslators();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // The prop gives only the first side. After that the turn button decides, and a later change of
  // the prop has no effect.
  const [side, setSide] = useState(props.side);
  const [text, setText] = useState('');
  const isBusy = useBusy(conversionInWork);

  const { base, quote, baseDisplay, quoteDisplay } = symbol;
  const isBuy = side === 'buy';
  // The user pays `from` and gets `to`. For base BTC and quote USDT, buying pays USDT for BTC, and
  // selling pays BTC for USDT.
  const [from, to] = isBuy ? [quote, base] : [base, quote];
  // Must follow the same order as the line above: these names are only for display, while requests
  // use `from` and `to`.
  const [fromName, toName] = isBuy ? [quoteDisplay, baseDisplay] : [baseDisplay, quoteDisplay];
  const available = useMovable('BOT_ACCOUNT', from);
  // Until the ticker has a price, the limits are asked for with 0, and `range` stays undefined.
  const currentPrice = useTicker({ base, quote })?.latest;
  const limits = useSwapSymbolLimit({
    base,
    quote,
    currentPrice: currentPrice ?? 0,
    isFocused: useAppActive(),
  });
  // Needs both the price and the limits. While either is missing, no range problem is shown, but
  // the button stays disabled, so an unchecked amount can't be sent.
  const range =
    currentPrice && limits
      ? swapRangeOf(symbol, side, limits, NumberCommonUtils.effectiveDecimal)
      : undefined;

  const amount = readAmount(text);
  // What is on its way may have left the balance already.
  const problem = isBusy
    ? undefined
    : (ownAmountProblem(text, { available, coin: fromName }, st) ??
      (amount !== undefined && range ? swapRangeProblem(st, amount, range) : undefined));
  // The amount only if nothing is wrong with it. `undefined` stops the quote, disables the button
  // and takes the amount off its text. During a conversion no problem is raised, so the amount
  // stays in place.
  const sound = problem === undefined ? amount : undefined;
  const { data: quoted, error } = useQuote(from, to, sound);
  // Calculated from the latest quote, so it is `undefined` until one has arrived, and nothing can
  // be converted before that.
  const least = quoted && leastOf(quoted.received);

  const swap = () => {
    // Narrows the types for the call below. The balance and the range are checked only by the
    // button's `disabled`, so another caller of `swap` would have to check them too.
    if (sound === undefined || least === undefined) return;
    // `sound`, `least` and the coins are those of the render in which the button was pressed.
    // Quotes that arrive later don't change a conversion that has been sent.
    void convertCoin({ from, to, amount: sound, least }, (end) => {
      const received = end.end === 'accepted' ? $num(end.reply) : '';
      // Runs for each outcome, so failures are told here too. The received amount is empty for
      // those, as only an accepted reply has one.
      tellEnd($st('swap_done_into', { amount: received, coin: toName }))(end);
      // After any other outcome the text stays in the field, so the user can try again without
      // typing it.
      if (end.end !== 'accepted') return;
      // `text` is what the field held when the button was pressed, not what it may hold by now.
      setText(withoutSent(text));
      onSwapped?.(end.reply);
    });
  };

  return (
    <View style={style.form}>
      <AmountField
        label={st('swap_pay')}
        value={text}
        onChange={setText}
        coin={fromName}
        most={available}
        problem={problem}
        hint={st('transfer_available', {
          amount: available === undefined ? '--' : $num(available, { coin: fromName }),
        })}
      />
      <TouchableOpacity
        aria-label={st('swap_turn')}
        onPress={() => {
          setSide(isBuy ? 'sell' : 'buy');
          // The amount was meant in the other coin: 100 typed as USDT would otherwise become 100
          // BTC.
          setText('');
        }}
        style={style.turn}
      >
        <ArrowUpDown size={20} color={accent} />
      </TouchableOpacity>
      <View style={style.result}>
        <Text style={style.label}>{st('swap_get')}</Text>
        <Text role="status" style={style.received}>
          {quoted ? $num(quoted.received, { coin: toName }) : `-- ${toName}`}
        </Text>
      </View>
      {Boolean(error) && sound !== undefined && (
        <Text role="alert" style={style.label}>
          {st('swap_quote_failed')}
        </Text>
      )}
      <Card style={style.facts}>
        <CardItem
          title={st('swap_get_least')}
          subTitle={least === undefined ? '--' : $num(least, { coin: toName })}
        />
        <CardItem
          title={st('swap_fee')}
          subTitle={quoted?.feeRate === undefined ? '--' : $num(quoted.feeRate, { style: 'percent' })}
        />
      </Card>
      <VButton
        type={VButtonType.primary}
        text={
          sound === undefined
            ? st('swap_button')
            : st('swap_button_amount', { amount: $num(sound), coin: fromName })
        }
        loading={isBusy}
        disabled={sound === undefined || least === undefined || available === undefined || !range}
        onPress={swap}
      />
    </View>
  );
};

/**
 * Digits of equal width keep the received amount from shifting sideways as new quotes come in.
 */
const styles = createStyles((t) => ({
  form: { gap: 12 },
  turn: {
    width: 44,
    height: 44,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: t.fill,
  },
  result: { gap: 4 },
  label: { fontSize: 12, lineHeight: 16, color: t.secondary },
  received: {
    fontSize: 20,
    lineHeight: 28,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  facts: { backgroundColor: t.fill },
}));
