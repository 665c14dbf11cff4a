/*
 * Shows the controls for choosing: radio buttons, chips, pills, switches, check boxes and a date
 * choice. The component holds a handful of values and hands the same value to several examples, so
 * a press in one example can change others. The components expect differently named fields, so the
 * shared `answers` are mapped to the shape that each one takes.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { CheckBox } from '@/component/choice/CheckBox';
import { CheckBoxItem } from '@/component/choice/CheckBoxItem';
import { ChoiceChips } from '@/component/choice/ChoiceChips';
import { Radio, SheetRadioGroup } from '@/component/choice/choiceList';
import { NamedSwitch } from '@/component/choice/NamedSwitch';
import { Options } from '@/component/choice/Options';
import { PressableOpacity } from '@/component/choice/PressableOpacity';
import { QuizQuestion } from '@/component/choice/QuizQuestion';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';
import { showDayChoice } from '@/component/date/DayChoice';
import { MonthGrid } from '@/component/date/MonthGrid';
import { Radio as RadioButtons } from '@/component/spare/lists';
import { RadioButton } from '@/component/spare/RadioButton';
import { SelectText } from '@/component/spare/SelectText';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { Example, Examples } from '../GalleryPage';

/**
 * Long enough to need several lines in a narrow layout. It serves as a label in many examples, to
 * show how a control lines up with wrapped text.
 */
const statement =
  'I have read what can happen to my money, and I know that I can lose all of it within a very short time.';
/**
 * The keys must match those written out in the `Options` example, since both feed the same
 * `answer` state. Examples rename the fields: `year` becomes `{ value: 'year', label: 'Less than a
 * year' }` for `ChoiceChips`, and `{ type: 'year', title: 'Less than a year' }` for
 * `SheetRadioGroup`.
 */
const answers = [
  { key: 'never', name: 'I have never traded', value: 0 },
  { key: 'year', name: 'Less than a year', value: 1 },
  { key: 'more', name: statement, value: 2 },
];

export default function Choices() {
  const theme = useTheme();
  // Shared by the switches, check boxes and the first `SelectText`. Controls that show `!isOn`
  // toggle the state themselves instead of passing `setOn`, because the value they stand for is
  // the opposite one. With `isOn` true, such a control is off; turning it on has to store false,
  // not true.
  const [isOn, setOn] = useState(true);
  // Holds a key of `answers`. `Radio` and `SheetRadioGroup` receive it as their default, the
  // chips, pills and first `Options` as the chosen key.
  const [answer, setAnswer] = useState('year');
  // Typed wider than the values used here, so that `setSide` can be passed directly as `onChange`.
  // Both radio groups share it: one gets its buttons from `options`, the other from children. The
  // value `none` is disabled in the first group and absent from the second.
  const [side, setSide] = useState<string | number>('buy');
  // An index into the answers of the question, undefined until one is chosen. Indexes start at 0,
  // so `correct: 1` means "All of it", and choosing "Nothing" stores 0. Test for undefined rather
  // than for a falsy value, or the first answer would count as no answer.
  const [guess, setGuess] = useState<number>();
  // Months count from 0 in `Date`, so this is 1 May 2026 in local time. A fixed date keeps the
  // example the same on whatever day it is opened. `MonthGrid` gets the same date, so choosing a
  // day in another month also changes the month it shows.
  const [day, setDay] = useState(new Date(2026, 4, 1));
  // A bare `value` or `disabled` in JSX means true. The controls labelled "Fixed" use literal
  // values instead of state, so they keep their position. `MonthGrid` may call its child function
  // without a date, which leaves the text of that cell empty.
  return (
    <Examples>
      <Example name="Radio.Group">
        <RadioButtons.Group
          selected={side}
          onChange={setSide}
          options={[
            { value: 'buy', label: 'Buy' },
            { value: 'sell', label: 'Sell' },
            { value: 'none', label: 'Neither', disabled: true },
          ]}
        />
        <RadioButtons.Group vertical selected={side} onChange={setSide}>
          <RadioButtons.Button value="buy" label="Buy" />
          <RadioButtons.Button value="sell" label={statement} />
        </RadioButtons.Group>
      </Example>
      <Example name="Radio">
        <Radio items={answers} defaultKey={answer} onChange={setAnswer} />
      </Example>
      <Example name="Question">
        <QuizQuestion
          item={{
            question: 'What can you lose?',
            answers: ['Nothing', 'All of it'],
            correct: 1,
            explanation: 'Prices can fall to nothing.',
          }}
          chosen={guess}
          onChoose={setGuess}
          tip="Not quite. Prices can fall to nothing."
        />
      </Example>
      <Example name="Options">
        <Options
          aria-label="Experience"
          options={[
            { key: 'never', title: 'None', text: statement },
            { key: 'year', title: 'A year' },
            { key: 'more', title: 'More', problem: 'Verify your identity first.' },
          ]}
          chosen={answer}
          onChoose={setAnswer}
        />
        <Options
          // Without `chosen`, options are buttons instead of radio buttons.
          options={[{ key: 'open', title: 'Opens something', text: statement }]}
          onChoose={() => {}}
        />
      </Example>
      <Example name="ChoiceChips">
        <ChoiceChips
          title="Experience"
          options={answers.map(({ key, name }) => ({ value: key, label: name }))}
          chosen={answer}
          onChoose={setAnswer}
        />
      </Example>
      <Example name="ChoicePills">
        <ChoicePills
          choices={answers.map(({ key, name }) => ({ key, title: name }))}
          chosen={answer}
          onChoose={setAnswer}
        />
      </Example>
      <Example name="NamedSwitch">
        <NamedSwitch title="Reinvest profits" value={isOn} onChange={setOn} />
        <NamedSwitch title="Fixed" value disabled onChange={() => {}} />
      </Example>
      <Example name="showDayChoice, MonthGrid">
        <VButton
          text={day.toDateString()}
          onPress={() => showDayChoice({ title: 'First day', chosen: day, onChoose: setDay })}
        />
        <MonthGrid month={day} firstWeekday={1}>
          {(shown) => <Text style={{ textAlign: 'center', color: theme.accent }}>{shown?.getDate()}</Text>}
        </MonthGrid>
      </Example>
      <Example name="RadioButton">
        <View role="radiogroup" style={styles.row}>
          {['Isolated', 'Cross'].map((text) => (
            <RadioButton
              key={text}
              theme={theme}
              text={text}
              active={text === 'Cross'}
              onPress={() => setOn(!isOn)}
            />
          ))}
        </View>
      </Example>
      <Example name="VelkorSwitch">
        <View style={styles.row}>
          <VelkorSwitch aria-label="On" value={isOn} onValueChange={setOn} />
          <VelkorSwitch aria-label="Off" value={!isOn} onValueChange={() => setOn(!isOn)} />
          <VelkorSwitch aria-label="Fixed" value disabled />
          <VelkorSwitch aria-label="Fixed" value={false} disabled />
        </View>
      </Example>
      <Example name="CheckBox">
        <CheckBox checked={isOn} onPress={setOn} label="Don't show this again" />
        <CheckBox checked={!isOn} onPress={() => setOn(!isOn)} label={statement} />
        <CheckBox
          checked={isOn}
          onPress={setOn}
          label="Start at a price"
          imageStyle={{ width: 14, height: 14 }}
          textStyle={{ fontSize: 12 }}
        />
      </Example>
      <Example name="CheckBoxItem">
        <View
          // Cancels the margin above the first item.
          style={{ marginTop: -30 }}
        >
          <CheckBoxItem title={statement} checkState={isOn} onCheck={setOn} />
          <CheckBoxItem title="I live in one country" checkState={!isOn} onCheck={() => setOn(!isOn)} />
        </View>
      </Example>
      <Example name="SelectText">
        <View style={styles.row}>
          <SelectText text="Daily" selected={isOn} onSelected={() => setOn(!isOn)} />
          <SelectText text="Weekly" selected={false} />
          <SelectText text="Monthly" selected={false} disabled />
        </View>
      </Example>
      <Example name="PressableOpacity">
        <View style={styles.row}>
          <PressableOpacity role="button">
            <Text style={{ color: theme.accent }}>Press me</Text>
          </PressableOpacity>
          <PressableOpacity role="button" disabled style={{ opacity: 0.4 }}>
            <Text style={{ color: theme.accent }}>Not me</Text>
          </PressableOpacity>
        </View>
      </Example>
      <Example name="SheetRadioGroup">
        <SheetRadioGroup
          data={answers.map(({ key, name }) => ({ type: key, title: name }))}
          defaultType={answer}
          itemOnPress={({ type }) => setAnswer(type)}
        />
      </Example>
    </Examples>
  );
}

/**
 * Shared by the examples that put several small controls next to each other.
 */
const styles = StyleSheet.create({ row: { flexDirection: 'row', alignItems: 'center', gap: 12 } });
