import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { useEffect } from 'react';
import { Dimensions, Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { EventType, HomePageEvent } from '@/base/route/HomePageEvent';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { createFeedComponent } from './HomeFeed';
import HomeList from './HomeList';
import type { HomeSection } from './sections';

const items = ['First bot', 'Second bot'];
const keyOf = (item: string) => item;
const renderRow = (item: string) => <Text>{item}</Text>;

const showHome = (sections: readonly HomeSection[]) => {
  // No server listens at this address, so all requests fail.
  setDependenciesForTests('http://127.0.0.1:9');
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 800, scale: 1, fontScale: 1 });
  const refresh = vi.fn(async () => {});
  const loadMore = vi.fn();
  const Feed = createFeedComponent<string>(() => {
    return {
      items,
      refresh,
      loadMore,
      renderItem: renderRow,
      keyExtractor: keyOf,
      tab: 'hot',
      header: <Text>Tabs of the feed</Text>,
      footer: <Text>The end</Text>,
    };
  });
  render(<HomeList userId={undefined} sections={sections} Feed={Feed} />);
  // The feed's own refresh function.
  return { refresh };
};

/** Shows its name. `onChange` is called with `true` when the section is mounted or resumed, and `false` when it is paused. */
const sectionOf = (name: string, height: number, onChange = (_isOn: boolean) => {}): HomeSection => ({
  key: name,
  height,
  View: () => {
    useEffect(() => {
      onChange(true);
      return () => onChange(false);
    }, []);
    return <Text>{name}</Text>;
  },
});

test('shows guests the sign-up button, public sections and the feed, and reloads everything on refresh', async () => {
  const refreshSection = vi.fn(async () => {});
  const { refresh } = showHome([
    { ...sectionOf('Markets', 300), refresh: refreshSection },
    { ...sectionOf('Ranking of mine', 300), isFor: ({ userId }) => userId !== undefined },
  ]);
  await screen.findByRole('button', { name: 'Create an account' });
  await screen.findByText('Second bot');
  await screen.findByText('The end');
  expect(screen.getByText('Markets')).toBeTruthy();
  expect(screen.queryByText('Ranking of mine')).toBeNull();
  act(() => HomePageEvent.instance.sendCommand({ type: EventType.refreshPage }));
  await waitFor(() => expect(refresh).toHaveBeenCalledTimes(1));
  expect(refreshSection).toHaveBeenCalledTimes(1);
});

test('mounts a section when the user scrolls near it, and pauses it when far away', async () => {
  const onMountChange = vi.fn();
  showHome([
    sectionOf('Markets', 300, onMountChange),
    sectionOf('Long one', 9000),
    sectionOf('Ranking', 300),
  ]);
  await screen.findByText('Markets');
  expect(onMountChange).toHaveBeenLastCalledWith(true);
  expect(screen.queryByText('Ranking')).toBeNull();
  expect(screen.queryByText('Tabs of the feed')).toBeNull();

  // The scrolling element can only be found by this class of the web renderer.
  const list = screen.getByText('Markets').closest<HTMLElement>('[class*="r-WebkitOverflowScrolling"]');
  if (!list) throw new Error('Nothing scrolls');
  // Without a layout, the height would be 0.
  Object.defineProperty(list, 'offsetHeight', { value: 700 });
  list.scrollTop = 9000;
  fireEvent.scroll(list);
  await screen.findByText('Ranking');
  await waitFor(() => expect(onMountChange).toHaveBeenLastCalledWith(false));
  // The list shows a second copy of this sticky row at its top.
  await screen.findAllByText('Tabs of the feed');
});
