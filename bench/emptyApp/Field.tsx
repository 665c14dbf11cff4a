import { useState } from 'react';
import { TextInput } from 'react-native';

/** What any field of these libraries works for a key. */
export default function Field() {
  const [text, setText] = useState('');
  return <TextInput aria-label="Amount" value={text} onChangeText={setText} />;
}
