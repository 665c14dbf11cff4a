import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { lazyPage } from './lazyPage';

test.each(['can not be loaded', 'throws while drawing'])(
  'a page that %s says so, and can be tried again',
  async (trouble) => {
    vi.spyOn(console, 'error').mockReturnValue();
    let isBroken = true;
    const failAt = (step: string) => {
      if (isBroken && trouble === step) throw new Error('broken');
    };
    const { Page } = lazyPage(async () => {
      failAt('can not be loaded');
      return {
        default: () => {
          failAt('throws while drawing');
          return <Text>Deposit</Text>;
        },
      };
    });
    render(<Page />);

    const retry = await screen.findByRole('button', { name: 'Try again' });
    isBroken = false;
    await userEvent.click(retry);
    expect(await screen.findByText('Deposit')).toBeTruthy();
  },
);
