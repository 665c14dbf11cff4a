import { useState } from 'react';
import { TextInput } from 'react-native';

/** A plain field. The benchmark compares typing in the app's forms with typing in this one. */
export default function Field() {
  const [text, setText] = useState('');
  return <TextInput aria-label="Amount" value={text} onChangeText={setText} />;
}
