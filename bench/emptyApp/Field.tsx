import { useState } from 'react';
import { TextInput } from 'react-native';

/** Reference for typing in a form. */
export default function Field() {
  const [text, setText] = useState('');
  return <TextInput aria-label="Amount" value={text} onChangeText={setText} />;
}
