import { render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, test } from 'vitest';
import { LetterList } from './LetterList';

test('shows only letters in the alphabet index', () => {
  const sections = ['#', 'A', 'B'].map((letter) => ({ letter, data: [`Coin ${letter}`] }));
  render(<LetterList sections={sections} renderRow={(name) => <Text>{name}</Text>} />);
  // Without a layout, the index only has space for one entry.
  expect(screen.getByText('A–B')).toBeTruthy();
  expect(screen.queryByText(/^#/)).toBeNull();
});
