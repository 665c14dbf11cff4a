/*
 * Lets the user pick the order book level that prices an order, from a dropdown of presets or by
 * entering one in a sheet. The current tier lives in the `bboState` that the caller passes in, and
 * both ways end in its `change`. The sheet works on a draft of its own, which reaches that state
 * only when confirmed.
 */
import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { DropDownSelector, OPTION_DETAIL_KEY } from '@/component/choice/DropDownSelector';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderBar } from '@/component/tabs/SliderTopBar';
import { ErrorText } from '@/component/text/ErrorText';
import { type BBOTier, isSameTier, PRESET_TIERS } from '@/futures/terms/bboTiers';
import { type BBOState, isLevel } from './useBBOState';
import { useTierText } from './useTierText';

/**
 * `onConfirm` receives valid tiers only, as the button is disabled for others.
 */
interface TierProps {
  initialTier: BBOTier;
  onConfirm: (tier: BBOTier) => void;
  onCancel: () => void;
}

/** Lets the user enter any level, on either side of the order book: see `BBOTier`. */
const BBOCustomTierModal = ({ initialTier, onConfirm, onCancel }: TierProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const [direction, setDirection] = useState(initialTier.direction);
  // Kept as text, so that the field can be empty while the user types. The initial tier is only a
  // starting value: later changes of the prop don't reach the draft.
  const [enteredLevel, setEnteredLevel] = useState(String(initialTier.level));
  // Rebuilt on each render from the two drafts. An empty field becomes level 0, as `Number('')` is
  // 0, and `isLevel` rejects that.
  const tier = { direction, level: Number(enteredLevel) };
  // An empty field isn't marked as an error, though it can't be confirmed either. With levels from
  // 1 to 10, "11" shows the error and disables the button, "" only disables the button, and "10"
  // passes.
  const isInvalid = enteredLevel !== '' && !isLevel(tier);
  return (
    <SheetFrame
      title={st('bbo_tier')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st('trade_enter'), disabled: !isLevel(tier), onPress: () => onConfirm(tier) },
      ]}
    >
      <View style={style.fields}>
        <SliderBar
          items={[
            { title: st('sf_bbo_direction_counterparty'), value: 0 },
            { title: st('sf_bbo_direction_same'), value: 1 },
          ]}
          value={direction === 'counterparty' ? 0 : 1}
          onSelected={(part) => setDirection(part === 0 ? 'counterparty' : 'sameDirection')}
        />
        <TradeInputV2
          label={st('bbo_level')}
          value={enteredLevel}
          onTextChanged={setEnteredLevel}
          precision={0}
          isError={isInvalid}
        />
        <ErrorText isError={isInvalid} style={[style.hint, isInvalid && style.invalid]}>
          {st('bbo_level_hint')}
        </ErrorText>
      </View>
    </SheetFrame>
  );
};

interface Props {
  bboState: BBOState;
  /** Rendered below the level's name. */
  children?: ReactNode;
}

/** Selects the order book level that sets the price of an order. "BBO" stands for best bid and offer. */
export const BBOTierDropdown = ({ bboState, children }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // There is no flag for a custom tier: the options below compare `tier` with the presets. A tier
  // entered by hand that equals a preset therefore marks that preset, not "custom".
  const { tier, change } = bboState;
  const labelOf = useTierText();
  // Starts from the current tier, preset or not. The state changes only when an answer arrives;
  // cancelling closes the sheet without one. Just `tier` is passed, and `change` keeps the other
  // settings.
  const customize = () =>
    showQuestion<BBOTier>(presentInSheet(), ({ answer, close }) => (
      <BBOCustomTierModal initialTier={tier} onCancel={close} onConfirm={answer} />
    )).subscribe((customTier) => change({ tier: customTier }));
  return (
    <DropDownSelector
      label={`${st('bbo_tier')}: ${labelOf(tier)}`}
      options={[
        ...PRESET_TIERS.map((preset, index) => ({
          value: String(index),
          label: labelOf(preset),
          selected: isSameTier(preset, tier),
        })),
        {
          // Marks the option with an arrow, as it opens a sheet.
          value: OPTION_DETAIL_KEY,
          label: st('filter_item_custom'),
          selected: !PRESET_TIERS.some((preset) => isSameTier(preset, tier)),
        },
      ]}
      onSelect={({ value }) => {
        // Undefined for the option "custom", whose value isn't an index.
        const preset = PRESET_TIERS[Number(value)];
        // A preset applies at once, while "custom" changes nothing until its sheet is confirmed.
        if (preset) change({ tier: preset });
        else customize();
      }}
    >
      <View style={style.selection}>
        <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={style.name}>
          {labelOf(tier)}
        </Text>
        {children}
      </View>
    </DropDownSelector>
  );
};

/**
 * `invalid` comes after `hint` in the style array, so its colour replaces the hint's.
 */
const styles = createStyles((t) => ({
  fields: { gap: 12 },
  hint: { ...font.label, color: t.secondary },
  invalid: { color: t.error },
  selection: { flex: 1 },
  name: { ...font.label, fontWeight: '600', color: t.accent },
}));
