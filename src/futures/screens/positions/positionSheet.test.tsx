import { act, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { setBusy } from '@/change/busy';
import { FollowedPosition, PositionGone } from './positionSheet';

test('who closes a position keeps the form until the answer; what others have closed is told', () => {
  const sheet = (position?: string) => (
    <FollowedPosition
      position={position}
      lockKey="position/1"
      gone={<PositionGone onDone={() => undefined} />}
      onDone={() => undefined}
    >
      {(held) => held}
    </FollowedPosition>
  );
  const { rerender } = render(sheet('0.05 BTC'));
  act(() => setBusy('position/1', true));
  // The account's news are faster than the answer.
  rerender(sheet());
  expect(screen.getByText('0.05 BTC')).toBeTruthy();
  // The answer was a refusal: a stop had been first.
  act(() => setBusy('position/1', false));
  expect(screen.queryByText('0.05 BTC')).toBeNull();
  expect(screen.getByText('Position closed')).toBeTruthy();
});

test.each([
  [true, /^It was liquidated/],
  [false, /by a stop or from another device/],
  [undefined, 'It was closed while this sheet was open.'],
])('of a position that is gone, liquidated or not (%s), it says so', (wasLiquidated, text) => {
  render(<PositionGone wasLiquidated={wasLiquidated} onDone={() => undefined} />);
  expect(screen.getByText(text)).toBeTruthy();
});
