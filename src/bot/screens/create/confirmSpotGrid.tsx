/*
 * Shows a confirmation sheet for a spot grid and turns the user's answer into a stream.
 * `confirmSpotGrid` opens the sheet and maps a yes to the request it was given, unchanged, and
 * leaving to `false`. The sheet only reads the form: amounts, range, number of grids and the split
 * between the two coins are derived from it on each render, and nothing is written back.
 */
import { Text, View } from 'react-native';
import { map, type Observable } from 'rxjs';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { GridForm } from '@/bot/grid/gridForm';
import { calculateBasePercentage } from '@/bot/grid/spotGrid';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { localNumber } from '@/network/number/localNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { OrderRequest } from '@/trade_api/bots/createOrder';

interface Props {
  form: GridForm;
  onCancel: () => void;
  onConfirm: () => void;
}

const SpotGridSheet = ({ form, onCancel, onConfirm }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const locale = useLocale();
  const { symbol, earnCoin, useAllCoins, needBase, needQuote, triggerPrice } = form;
  const { baseDisplay, quoteDisplay } = symbol;
  // Undefined and empty values become `--`. The string `0` isn't empty, so a zero is still
  // formatted as a number.
  const shown = (value?: string) => (value ? localNumber(value, locale) : '--');
  const basePart = calculateBasePercentage(form);
  // The share is a fraction, so 0.35 becomes 35. The check is for `undefined` rather than for
  // falsy, because a share of 0 is valid and must be shown as 0%, not as `--`.
  const percent = basePart === undefined ? undefined : new SafeDecimal(basePart).times(100);
  // `percent` is an object and so truthy even at zero: a base share of 0 gives 100 here. With 35,
  // the quote coin gets 65.
  const rest = percent && new SafeDecimal(100).minus(percent);
  const invested = useAllCoins
    ? `${shown(needBase)} ${baseDisplay} + ${shown(needQuote)} ${quoteDisplay}`
    : `${shown(form.invest)} ${earnCoin === symbol.base ? baseDisplay : quoteDisplay}`;
  // The note about the missing stop-loss appears if the price is undefined, empty or zero, as
  // `Number` then gives NaN or 0. The texts also serve as React keys below, so they must differ
  // from each other.
  const notes = [
    st('bot_grid_confirm_outside'),
    ...(Number(form.stopLostPrice) ? [] : [st('bot_grid_confirm_no_stop')]),
  ];
  return (
    <SheetFrame
      title={st('bot_grid_confirm_title')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st('bot_grid_confirm_start'), onPress: onConfirm },
      ]}
    >
      <ParamsList
        data={[
          { title: st('bot_grid_confirm_invest'), value: invested },
          {
            title: st('bot_grid_confirm_range'),
            value: `${shown(form.bottom)} – ${shown(form.top)} ${quoteDisplay}`,
          },
          { title: st('bot_grid_confirm_count'), value: shown(form.count) },
          ...(Number(triggerPrice)
            ? [{ title: st('bot_grid_confirm_trigger'), value: `${shown(triggerPrice)} ${quoteDisplay}` }]
            : []),
          {
            title: st('bot_grid_confirm_share', { coin: baseDisplay }),
            value: percent ? `${shown(percent.toFixed())}%` : '--',
          },
          {
            title: st('bot_grid_confirm_share', { coin: quoteDisplay }),
            value: rest ? `${shown(rest.toFixed())}%` : '--',
          },
        ]}
      />
      <View style={style.notes}>
        {notes.map((note) => (
          <Text key={note} style={style.note}>
            {note}
          </Text>
        ))}
      </View>
    </SheetFrame>
  );
};

/** What a spot grid will do with the user's money. Gives the request back after a yes. */
export const confirmSpotGrid = (form: GridForm, request: OrderRequest): Observable<OrderRequest | false> =>
  ask<boolean>(
    inSheet([450]),
    ({ answer, leave }) => <SpotGridSheet form={form} onCancel={leave} onConfirm={answer(true)} />,
    { ifLeft: false },
  ).pipe(map((isConfirmed) => isConfirmed && request));

/**
 * The component above reads this only when it renders, after the module has been evaluated, so the
 * later declaration is fine.
 */
const styles = createStyles((t) => ({
  notes: { marginTop: 8, gap: 8 },
  note: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
