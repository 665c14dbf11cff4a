/*
 * Lists the running stakes of a product whose renewal can still be changed, and sends a new
 * setting as soon as the user taps a control. The stakes come from the `runningStakes` query, are
 * moved to their current term by `termAt`, and are then filtered by id and end before `PagedRows`
 * draws them. The sheet keeps no copy of a setting: a switch shows the `repeat` of its stake, and
 * a tap goes straight to `updateStake`. Nothing has to be confirmed, and the sheet stays open
 * until the user closes it.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { VButton } from '@/component/button/VButton';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { PagedRows } from '@/component/list/PagedRows';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { earnLockKey } from '@/earn/money/changeEarn';
import { updateStake } from '@/earn/money/updateStake';
import { runningStakes, termAt } from '@/earn/staking/stakes';
import type { EarnProduct, StakingModuleTag } from '@/earn/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';
import { termState } from './termState';
import { termTexts } from './termTexts';

interface Props {
  tag: StakingModuleTag;
  product: EarnProduct;
  /**
   * Called when the user closes the sheet, not after a change of a setting.
   */
  onDone: () => void;
}

/** Sets for each stake whether it is renewed at the end of its term. */
export default function FMStakingSettingView({ tag, product, onDone }: Props) {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_minute: date } = useDateFormatter();
  const { product_id: productId, coin } = product;
  // The key is made from the product, not from a stake, so the controls in all rows are disabled
  // together while it is busy.
  const isBusy = useBusy(earnLockKey(productId));
  const stakes = useQuery(runningStakes(tag, product));
  const texts = termTexts(tag);
  // Renewed stakes are in a later term, which `termAt` returns. Stakes that are unlocked already, or have no id, can't be changed.
  const changeableStakes = stakes.data
    ?.map((stake) => termAt(stake, now()))
    .flatMap((stake) => (stake.txid && stake.end > now() ? [{ ...stake, txid: stake.txid }] : []));
  // The rows were filtered with the time of this render, so a term can still end while its row is
  // visible. A tap then passes on the stake with the old end.
  return (
    <SheetFrame
      title={st(texts.settings)}
      actions={[{ text: st('common_close'), onPress: onDone }]}
      onClose={onDone}
    >
      {texts.settingsHint && <Text style={style.quiet}>{st(texts.settingsHint)}</Text>}
      <PagedRows isSection rows={changeableStakes} list={stakes} emptyState={st('earn_terms_none')}>
        {(stake) => {
          const amount = num(stake.amount, { precision: 8, coin: SymbolDataProvider.getCoinDisplay(coin) });
          // Includes the amount, as the switches of several stakes would otherwise have the same
          // name for screen readers.
          const label = `${st(texts.repeat)}: ${amount}`;
          const saveRepeat = (repeat: boolean) => void updateStake({ tag, product, stake, repeat });
          // `false` is a known setting and gets a switch, so the check below compares with
          // `undefined` instead of testing for a falsy value.
          return (
            <View key={stake.txid} style={style.row}>
              <View style={style.texts}>
                <Text style={style.amount}>{amount}</Text>
                <Text style={style.quiet}>{termState(stake, { st, date })}</Text>
              </View>
              {stake.repeat === undefined ? (
                // The current setting is unknown, so there are two buttons instead of a switch.
                [true, false].map((repeat) => (
                  <VButton
                    key={String(repeat)}
                    text={st(repeat ? 'setting_switch_on' : 'setting_switch_off')}
                    disabled={isBusy}
                    onPress={() => saveRepeat(repeat)}
                    style={style.option}
                  />
                ))
              ) : (
                <VelkorSwitch
                  aria-label={label}
                  value={stake.repeat}
                  disabled={isBusy}
                  onValueChange={saveRepeat}
                />
              )}
            </View>
          );
        }}
      </PagedRows>
    </SheetFrame>
  );
}

/**
 * `texts` takes the spare width, which keeps the controls at the end of the row.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 16 },
  texts: { flex: 1, gap: 2 },
  option: { minHeight: 40, paddingHorizontal: 12 },
  amount: { ...font.large, color: t.accent, fontVariant: ['tabular-nums'] },
  quiet: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
