/*
 * Shows the text and number fields, with and without values, suffixes, tags, hints and errors.
 * Three strings held by the component feed nearly all of them, so typing in one field updates the
 * others that share its string. The last examples apply the shared field styles to plain views,
 * and print what the number helpers make of some sample texts.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { MenuButton } from '@/component/choice/MenuButton';
import { ChoiceField } from '@/component/form/ChoiceField';
import { CustomInput } from '@/component/form/CustomInput';
import { FormField } from '@/component/form/FormField';
import { NumberInput } from '@/component/form/number/NumberInput';
import { NumberInputParseValue } from '@/component/form/number/parseNumberInput';
import { SearchField } from '@/component/form/SearchField';
import { TextArea } from '@/component/form/TextArea';
import { useTextInputStyle } from '@/component/form/useTextInputStyle';
import { ClearInput } from '@/component/spare/ClearInput';
import { LabelInput } from '@/component/spare/LabelInput';
import { LabelInput2 } from '@/component/spare/LabelInput2';
import { regPos } from '@/component/spare/texts';
import { ValidateInput } from '@/component/spare/ValidateInput';
import { Example, Examples } from '../GalleryPage';

/**
 * Used as a label, to show what a field does when the label doesn't fit.
 */
const long = 'A label in a language that needs many more words than English does';

export default function Inputs() {
  // `LabelInput` and `CustomInput` take the theme as a prop; the other fields are rendered without
  // one.
  const theme = useTheme();
  // The hook returns styles and no component. The `useTextInputStyle` example puts them on a
  // `View` and a `Text` to build a field by hand.
  const field = useTextInputStyle();
  // A string rather than a number, since a number can't hold text in progress such as `61234.` or
  // an empty field.
  const [price, setPrice] = useState('61234.5');
  // Starts empty, so that labels and placeholders show in their resting position.
  const [amount, setAmount] = useState('');
  // Shared by the fields for free text, from `CustomInput` to `ValidateInput`. Cancelling the
  // second `SearchField` clears it, which empties the others too. The second "Nickname" shows a
  // fixed `x` to go with its error, yet typing there still writes to this state.
  const [name, setName] = useState('');
  // Most fields are shown once with a value and once empty, whatever their label says.
  const filledProps = { value: price, onTextChanged: setPrice, precision: 2 };
  // Spread into fields of several kinds, which works because they share these prop names. Typing
  // in one of them fills them all, so they are empty only until the first input. A prop written
  // after the spread would replace the one from here. The two sets differ in `precision`, 2 and 4;
  // the starting price `61234.5` has one decimal and so fits within 2.
  const emptyProps = { value: amount, onTextChanged: setAmount, precision: 4 };
  // The variants of a field stand next to each other on purpose, as they differ in a prop or two:
  // `LabelInput` appears with `small`, `max` and no `size`, with one tag or two, and with or
  // without a prefix. In the last example, `regPos` tests the original text and not the parsed
  // one, so the two results on a line are independent. The sample texts double as React keys and
  // must stay unique.
  return (
    <Examples>
      <Example name="NumberInput">
        <NumberInput aria-label="Price" {...filledProps} />
        <NumberInput aria-label="Amount" placeholder="0.00" {...emptyProps} suffix="USDT" />
        <NumberInput aria-label="Change" {...filledProps} allowMinus allowPlus rightText="%" />
      </Example>
      <Example name="LabelInput">
        <LabelInput theme={theme} size="small" label="Price" {...filledProps} suffix="USDT" />
        <LabelInput theme={theme} label="Amount" {...emptyProps} tip="How much is bought at this price." />
        <LabelInput theme={theme} size="max" label="Margin" {...emptyProps} tag={['All']} />
        <LabelInput theme={theme} size="max" label={long} {...emptyProps} tag={['Half', 'All']} tagDisabled />
        <LabelInput
          theme={theme}
          size="max"
          label="Price"
          {...emptyProps}
          // Shows buttons that change the value by one step.
          hideFixBar={false}
        />
        <LabelInput theme={theme} size="max" label="Price" {...filledProps} hideFixBar={false} />
        <LabelInput
          theme={theme}
          size="max"
          label="Price"
          {...emptyProps}
          prefix={<Text style={{ textAlign: 'center' }}>≥</Text>}
        />
      </Example>
      <Example name="LabelInput2">
        <LabelInput2 label="Investment" {...emptyProps} />
        <LabelInput2 label="Investment" {...filledProps} />
        <LabelInput2 label="At least 10 USDT" {...filledProps} tintColor={theme.error} />
        <LabelInput2
          label={long}
          {...emptyProps}
          renderPrefixView={() => <Text style={{ marginStart: 12 }}>≥</Text>}
          renderSuffixView={() => (
            <View style={{ marginEnd: 8 }}>
              <MenuButton text="USDT" onPress={() => {}} />
            </View>
          )}
        />
      </Example>
      <Example name="ClearInput">
        <ClearInput label="Price above" {...filledProps} />
        <ClearInput label="Price above" {...emptyProps} />
      </Example>
      <Example name="CustomInput">
        <CustomInput theme={theme} label="Address tag" value={name} onTextChanged={setName} />
        <CustomInput
          theme={theme}
          label={long}
          labelStyle={{ backgroundColor: theme.bg }}
          value="My savings"
          borderColor={theme.accent}
          style={{ borderRadius: 12 }}
        />
      </Example>
      <Example name="FormField, TextArea, ChoiceField">
        <FormField label="Nickname" value={name} onChange={setName} hint="Others see it." />
        <FormField label="Nickname" value="x" onChange={setName} error="At least two characters" />
        <TextArea label="Note" value={name} onChange={setName} />
        <ChoiceField label="Country" onPress={() => {}} />
        <ChoiceField label="Country" value="Japan" onPress={() => {}} />
      </Example>
      <Example name="SearchField">
        <SearchField hint="Search coins" text="" onChange={setName} isOpen={false} onCancel={() => {}} />
        <SearchField hint="Search coins" text={name} onChange={setName} onCancel={() => setName('')} />
      </Example>
      <Example name="ValidateInput">
        <ValidateInput value={name} onChange={setName} invalidChars={['x', 'y']} placeholder="Type x or y" />
      </Example>
      <Example name="useTextInputStyle">
        <View style={field.container}>
          <Text style={[field.textInput, { paddingVertical: 12 }]}>A field of one's own</Text>
          <View style={field.tagContainer}>
            <View style={field.tagView}>
              <Text style={field.tagText}>Tag</Text>
            </View>
          </View>
        </View>
      </Example>
      <Example name="NumberInputParseValue, regPos">
        {['1,234.5', '。5', '-3', 'none'].map((text) => (
          // `true` accepts negative numbers.
          <Text key={text} style={{ color: theme.accent }}>
            {text} → “{NumberInputParseValue(text, true)}”, {regPos.test(text) ? 'a number' : 'not a number'}
          </Text>
        ))}
      </Example>
    </Examples>
  );
}
