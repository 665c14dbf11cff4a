/*
 * Shows one switch for each card field and saves every change at once, without a confirm button.
 * The switches show the shared config, so the sheet has no state of its own.
 */
import { useStr } from '@/base/texts/translate';
import { type CardFields, useFGOrderConfig } from '@/bot/card/cardFields';
import { useBusy } from '@/change/busy';
import { NamedSwitch } from '@/component/choice/NamedSwitch';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/**
 * Text key of each switch, in the order of display. `satisfies` makes a field of `CardFields`
 * without a text a type error.
 */
const fields = {
  startPrice: 'card_field_start_price',
  liqPrice: 'martingale_ladder_liquidation',
  liqPriceOffsets: 'card_field_liquidation_distance',
  extraMargin: 'grid_futures_dynamic_margin',
  avgPrice: 'word_average_price',
  breakevenPoint: 'card_field_breakeven',
  TPOrSL: 'card_field_stops',
  triggeredAddOrReduce: 'card_field_triggers',
  triggeredPaused: 'card_field_pauses',
  totalArbitrages: 'bot_card_trades',
  note: 'word_note',
} as const satisfies Record<keyof CardFields, string>;
const names = Object.keys(fields) as (keyof CardFields)[];

/** Selects the figures on cards of futures grids. Synchronized between the user's devices. */
const CardFieldsSheet = ({ onDone }: { onDone: () => void }) => {
  const st = useStr();
  const { config, isKnown, error, fetchConfig, updateConfig } = useFGOrderConfig();
  // The lock key of `updateConfig`.
  const isBusy = useBusy('bot/cards');
  // An error after the config is known doesn't replace the switches.
  if (!isKnown && error)
    return (
      <SheetFrame title={st('card_fields_title')} onClose={onDone}>
        <InlineRetry error={error} onRetry={fetchConfig} />
      </SheetFrame>
    );
  // Each change sends the whole config with one field replaced. The switches are disabled during
  // an update, as a second change could otherwise start from the old config and undo the first.
  return (
    <SheetFrame title={st('card_fields_title')} onClose={onDone}>
      {names.map((name) => (
        <NamedSwitch
          key={name}
          title={st(fields[name])}
          value={config[name]}
          disabled={isBusy || !isKnown}
          onChange={(isShown) => void updateConfig({ ...config, [name]: isShown })}
        />
      ))}
    </SheetFrame>
  );
};
export default CardFieldsSheet;
