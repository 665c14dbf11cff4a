import { NavigationRouteContext } from '@react-navigation/native';
import { render, screen } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { FieldText } from './FieldText';
import { keepTexts } from './keptTexts';

const Amount = () => {
  const [text, setText] = useState('');
  return <FieldText aria-label="Amount" value={text} onChangeText={setText} />;
};

const openPage = (address: string) => {
  history.replaceState(null, '', address);
  return render(
    <NavigationRouteContext value={{ key: address, name: 'Send' }}>
      <Amount />
    </NavigationRouteContext>,
  );
};

test('what was typed before a reload comes back on its own page, and on none for another coin', async () => {
  const page = openPage('/Send?coin=BTC');
  await userEvent.type(screen.getByLabelText('Amount'), '0.5');
  keepTexts();
  page.unmount();
  const other = openPage('/Send?coin=DOGE');
  expect(screen.getByLabelText<HTMLInputElement>('Amount').value).toBe('');
  other.unmount();
  openPage('/Send?coin=BTC');
  expect(screen.getByLabelText<HTMLInputElement>('Amount').value).toBe('0.5');
});
