/*
 * Lists the coins of a new basket with their shares, then its rebalance rule and notes, and turns
 * the buttons of this sheet into an answer. `confirmBasket` passes the basket and two callbacks to
 * `ConfirmSheet`. Confirming answers true, while cancelling merely closes the sheet, so it gives
 * the same `answerIfClosed` value as closing it in another way. Nothing is sent from here: the
 * caller acts on the emitted answer.
 */
import { Text, View } from 'react-native';
import type { Observable } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { RebalanceRule } from '@/bot/rebalance/rule';
import type { CoinShare } from '@/bot/rebalance/shares';
import { ruleRows } from '@/bot/screens/create/rebalance/basketSummary';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { FractionBar } from '@/component/progress/FractionBar';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';

interface Basket {
  /**
   * `percent` counts to 100 here, not to 1: "25" becomes 0.25 for both the bar and the percent
   * format. `key` also identifies the row for React, so it must be unique within the basket.
   */
  coins: readonly CoinShare[];
  rule: RebalanceRule;
  /** Whether the new basket lacks a coin of the current one. */
  removesCoin: boolean;
}

interface Props extends Basket {
  onCancel: () => void;
  onConfirm: () => void;
}

const ConfirmSheet = ({ coins, rule, removesCoin, onCancel, onConfirm }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { action } = useTheme();
  return (
    <SheetFrame
      title={st('bot_basket_confirm')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st('bot_basket_button'), onPress: onConfirm },
      ]}
    >
      {coins.map(({ key, percent }) => {
        // A key like "ETH/USDT" gives "ETH", and a key without a slash is used whole. The default
        // only satisfies the type checker, as `split` with this separator returns at least one
        // element.
        const [base = ''] = key.split('/');
        return (
          <View key={key} style={style.coin}>
            <IconCoinMarket target={base} size={20} />
            <Text style={style.name}>{SymbolDataProvider.getCoinDisplay(base)}</Text>
            <FractionBar share={Number(percent) / 100} color={action} style={style.share} />
            <Text style={style.percent}>
              {num(Number(percent) / 100, { style: 'percent', precision: 2 })}
            </Text>
          </View>
        );
      })}
      <ParamsList omitEmpty data={ruleRows(rule)} />
      <Text style={style.note}>{st('running_trades_note')}</Text>
      {removesCoin && <Text style={style.note}>{st('sr_return_small_coin_confirm_sheet_tips')}</Text>}
    </SheetFrame>
  );
};

/** Shows the new basket. Emits true if the user confirms it, and false if they leave the sheet. */
export const confirmBasket = (basket: Basket): Observable<boolean> =>
  showQuestion<boolean>(
    presentInSheet(),
    ({ answerWith, close }) => <ConfirmSheet {...basket} onCancel={close} onConfirm={answerWith(true)} />,
    { answerIfClosed: false },
  );

/**
 * `ConfirmSheet` reads this constant only when it renders, after the module has run, so it can
 * stand below. The fixed widths of name and percentage leave the same space for the bar in each
 * row, which keeps the bars comparable.
 */
const styles = createStyles((t) => ({
  coin: { minHeight: 36, flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { width: 64, ...font.body, color: t.accent },
  share: { flex: 1 },
  percent: {
    width: 64,
    textAlign: 'right',
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  note: { marginTop: 8, ...font.label, color: t.secondary },
}));
