/*
 * Shows a sheet that sets how the buttons of the one-click form look: their wording, their second
 * line, and a switch for `showFuturesMultiOrderButton`. The sheet keeps no state of its own. It
 * derives the selected positions from the stored preferences, and a tap turns the position back
 * into a value and stores it.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { type AppPreferences, SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';
import { PreferenceSwitch } from '@/order/views/PreferenceSwitch';
import { getTradeButtonMainSetting } from './tradeButtons';

type ButtonText = AppPreferences['SFTradeButtonText'];
type ButtonNote = AppPreferences['SFTradeButtonSetting'];

/**
 * The position in this list is the index that the slider displays and reports, so labels and
 * stored values must come from the same list. Index 1 stores 'BuySell'.
 */
const buttonTexts: readonly ButtonText[] = ['OpenLongShort', 'BuySell', 'BetUpDown'];
/** Choices for the second line of a button, each with the id of its text. */
const notes = [
  // The text of this id is "None".
  ['None', 'one_click_any_price'],
  ['BuySellPrice', 'word_price'],
  ['LiqPrice', 'one_click_buttons_liquidation'],
] as const satisfies readonly (readonly [ButtonNote, string])[];

/**
 * `index` and `onSelected` count positions in `items`. The caller translates them to preference
 * values.
 */
interface ChoiceProps {
  title: string;
  items: readonly string[];
  index: number;
  onSelected: (index: number) => void;
}

/**
 * Passes `index` and `onSelected` on to the slider through `bar`, and wraps each text as an object
 * with a title.
 */
const Choice = ({ title, items, ...bar }: ChoiceProps) => {
  const style = useStyle(styles);
  return (
    <View style={style.choice}>
      <Text style={style.title}>{title}</Text>
      <SliderTopBar items={items.map((item) => ({ title: item }))} {...bar} />
    </View>
  );
};

/**
 * A reported index outside a list stores the default value, 'OpenLongShort' or 'None', instead of
 * undefined.
 */
const ButtonSettings = ({ onClose }: { onClose: () => void }) => {
  const st = useStr();
  const text = useAppPreferences('SFTradeButtonText');
  const selectedNote = useAppPreferences('SFTradeButtonSetting');
  return (
    <SheetFrame title={st('one_click_buttons')} onClose={onClose}>
      <PreferenceSwitch name="showFuturesMultiOrderButton" title={st('one_click_buttons_both')} />
      <Choice
        title={st('one_click_buttons_text')}
        items={buttonTexts.map((value) => getTradeButtonMainSetting({ str: st, value }).join(' / '))}
        index={buttonTexts.indexOf(text)}
        onSelected={(index) => SetAppPreferences('SFTradeButtonText', buttonTexts[index] ?? 'OpenLongShort')}
      />
      <Choice
        title={st('one_click_buttons_below')}
        items={notes.map(([, name]) => st(name))}
        index={notes.findIndex(([value]) => value === selectedNote)}
        onSelected={(index) => SetAppPreferences('SFTradeButtonSetting', notes[index]?.[0] ?? 'None')}
      />
    </SheetFrame>
  );
};

/** Settings for the buttons of the one-click form. Each change is applied at once. */
export const openButtonSettings = () => {
  // `close` is wrapped in a function because it has no value until `openSheet` returns. Calling
  // `onClose` before that would throw an error.
  const close = openSheet(<ButtonSettings onClose={() => close()} />);
};

const styles = createStyles((t) => ({
  choice: { gap: 12, paddingTop: 16 },
  title: { ...font.large, color: t.accent },
}));
