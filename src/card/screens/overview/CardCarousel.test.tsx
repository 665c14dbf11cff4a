import { fireEvent, render, screen } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeAll, expect, test, vi } from 'vitest';
import { loadTexts } from '@/base/texts/loadTexts';
import { toCard } from '@/card/terms';
import { CardCarousel } from './CardCarousel';

beforeAll(() => loadTexts('card'));

const cardOf = (card_id: string, card_number: string) =>
  toCard('VISA')({ card_id, card_type: 'NORMAL', status: 'ACTIVE', card_info: { card_number } });

/** A view and all its ancestors. */
const withAncestors = (view: HTMLElement | null): HTMLElement[] =>
  view ? [view, ...withAncestors(view.parentElement)] : [];

test('a new card stays selected although browsers keep scrolling to the previous one', async () => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 375, height: 800, scale: 1, fontScale: 1 });
  const onShow = vi.fn();
  const carouselWith = (...cards: ReturnType<typeof cardOf>[]) => (
    <CardCarousel cards={cards} shown={0} onShow={onShow} onPress={() => {}} />
  );
  const previousCard = cardOf('1', '4417');
  const { rerender } = render(carouselWith(previousCard));
  // One of them is the scroll view, which has no role to find it by.
  const views = withAncestors(screen.getByRole('img', { name: /4417/ }));
  rerender(carouselWith(cardOf('2', '5512'), previousCard));
  for (const view of views) {
    // The new position of the previous card: its width of 287 and a gap of 28.
    view.scrollLeft = 315;
    fireEvent.scroll(view);
  }
  // Longer than the delay after which scrolling counts as finished.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(onShow).not.toHaveBeenCalled();
});

test('the selected card stays selected when more cards are offered while browsers scroll to it', async () => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 375, height: 800, scale: 1, fontScale: 1 });
  const onShow = vi.fn();
  const carouselWith = (...cards: ReturnType<typeof cardOf>[]) => (
    <CardCarousel cards={cards} shown={1} onShow={onShow} onPress={() => {}} />
  );
  const cards = [cardOf('1', '4417'), cardOf('2', '5512')];
  const { rerender } = render(carouselWith(...cards));
  const views = withAncestors(screen.getByRole('img', { name: /5512/ }));
  for (const view of views) view.scrollLeft = 315;
  // The scroll view repeats its last event after 100 ms, with its position at that time. The cards change before that.
  for (const view of views) fireEvent.scroll(view);
  await new Promise((resolve) => setTimeout(resolve, 20));
  rerender(carouselWith(...cards, cardOf('3', '6620')));
  // Browsers reset the position of removed views.
  for (const view of views) view.scrollLeft = 0;
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(onShow).not.toHaveBeenCalled();
});
