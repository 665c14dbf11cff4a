/*
 * Asks the user to confirm a spot order, in one of two ways chosen by `isMeme`. For meme coins,
 * rows travel from the calling component through an effect into a `BehaviorSubject`, and the open
 * sheet reads them from there, so its figures keep moving while the user decides. For other coins,
 * `confirmOrder` gets the rows once, as they are when `present` is called. Both ways return an
 * observable of the answer; sending the order is left to the caller.
 */
import { useEffect, useState, useSyncExternalStore } from 'react';
import { Text, View } from 'react-native';
import { BehaviorSubject, type Observable } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { UncontrolledCheckbox } from '@/component/choice/UncontrolledCheckbox';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useTradingPreferences } from '@/market/meme/tradingPreferences';
import type { CustomOrderSide } from '@/order/terms';
import { confirmOrder } from '@/order/views/confirmOrder';

interface ConfirmRow {
  leftText: string;
  rightText: string;
}

interface Options {
  data: readonly ConfirmRow[];
  tradeType: CustomOrderSide;
  symbolInfo: Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay'>;
}

/**
 * Renames the fields to those that `ParamsList` and `confirmOrder` take: `{ leftText: 'Fee',
 * rightText: '0.1' }` becomes `{ title: 'Fee', value: '0.1' }`.
 */
const toParams = (data: readonly ConfirmRow[]) =>
  data.map(({ leftText, rightText }) => ({ title: leftText, value: rightText }));

interface Props extends Pick<Options, 'tradeType' | 'symbolInfo'> {
  /**
   * A `BehaviorSubject` rather than a plain observable, because the sheet needs the current rows
   * for its first render.
   */
  rows$: BehaviorSubject<readonly ConfirmRow[]>;
  onDismiss: () => void;
  /**
   * Gets the state of the checkbox when the user confirms. On cancelling, a tick is dropped.
   */
  onSubmit: (isConfirmationDisabled: boolean) => void;
}

/** Risks of meme coins by the direction of the order. */
const rules = {
  BUY: ['meme_confirm_rule_price', 'meme_confirm_rule_loss', 'meme_confirm_rule_buyers'],
  SELL: ['meme_confirm_rule_price'],
} as const;

/** Confirmation of a meme coin order, with live estimates and the risks of such coins. */
const MemeTradeConfirm = ({ rows$, tradeType, symbolInfo, onDismiss, onSubmit }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // React compares snapshots by identity, so `getValue` must return the same array until the next
  // emission. Keep `toParams` out of the snapshot: it builds a new array on every call, which
  // would make React render again without end.
  const data = useSyncExternalStore(
    (listener) => {
      const subscription = rows$.subscribe(listener);
      return () => subscription.unsubscribe();
    },
    () => rows$.getValue(),
  );
  const [isConfirmationDisabled, setConfirmationDisabled] = useState(false);
  const coin = symbolInfo.baseDisplay;
  return (
    <SheetFrame
      title={`${coin}/${symbolInfo.quoteDisplay}`}
      actions={[
        { text: st('button_cancel'), onPress: onDismiss },
        {
          text: st(tradeType === 'BUY' ? 'meme_confirm_buy' : 'meme_confirm_sell', { coin }),
          onPress: () => onSubmit(isConfirmationDisabled),
          style: tradeType === 'BUY' ? style.buy : style.sell,
        },
      ]}
    >
      <ParamsList data={toParams(data)} />
      <View style={style.tip}>
        {rules[tradeType].map((rule) => (
          <Text key={rule} style={style.rule}>{`· ${st(rule)}`}</Text>
        ))}
      </View>
      <UncontrolledCheckbox label={st('dont_show_dialog')} onChange={setConfirmationDisabled} />
    </SheetFrame>
  );
};

/**
 * Returns `present`, which asks for confirmation of an order, and emits whether the user confirms. Users can turn this question
 * off: before calling `present`, check `enableSecondCheck` for meme coins, and `spotTradeOrder` for others. Only for meme coins,
 * the open sheet shows live `data`.
 */
export const useSpotTradeConfirmSheet = (options: Options, isMeme = false) => {
  const { data, tradeType, symbolInfo } = options;
  const st = useStr();
  const { value: preferences, setValue } = useTradingPreferences();
  // An open sheet isn't rendered again with this hook, so it subscribes to its rows.
  const [rows$] = useState(() => new BehaviorSubject(data));
  // Emits after the render is committed, as an emission updates another component, the sheet,
  // which React doesn't allow during a render. The first run repeats the initial array, which the
  // sheet ignores as unchanged.
  useEffect(() => rows$.next(data), [rows$, data]);
  const present = (): Observable<boolean> =>
    isMeme
      ? showQuestion<boolean>(
          presentInSheet(),
          ({ answer, close }) => (
            <MemeTradeConfirm
              rows$={rows$}
              tradeType={tradeType}
              symbolInfo={symbolInfo}
              onDismiss={close}
              onSubmit={(isConfirmationDisabled) => {
                // Saved only together with a confirmation. The spread keeps the other preferences.
                if (isConfirmationDisabled) setValue({ ...preferences, enableSecondCheck: false });
                // Cancelling calls `close` without an answer, so the caller then gets `false` from
                // `answerIfClosed`.
                answer(true);
              }}
            />
          ),
          { answerIfClosed: false },
        )
      : confirmOrder({
          // These texts fit all coins, despite their ids.
          title: st(tradeType === 'BUY' ? 'meme_confirm_buy' : 'meme_confirm_sell', {
            coin: symbolInfo.baseDisplay,
          }),
          side: tradeType,
          rows: toParams(data),
          yes: st(tradeType === 'BUY' ? 'spot_order_buy' : 'spot_order_sell'),
          preference: 'spotTradeOrder',
        });
  // `present` is created anew on each render and captures the side and pair of that render. An
  // open sheet keeps those two; only its rows are live.
  return { present };
};

const styles = createStyles((t) => ({
  buy: { backgroundColor: t.c_increase_1 },
  sell: { backgroundColor: t.c_decrease_1 },
  tip: {
    marginVertical: 12,
    padding: 12,
    gap: 4,
    borderRadius: corner.control,
    backgroundColor: t.primaryL1,
  },
  rule: { ...font.label, color: t.secondary },
}));
