/*
 * Follows those listed bots that are running when the ids change, and reacts once to each that
 * stops.
 */
import { useEffect, useEffectEvent } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import { botOrders, refreshBots } from '@/bot/live/botOrders';
import { askForRatingAfter } from './ratingPrompt';

const isRunning = (id: string) => botOrders.get(id)?.isRunning === true;

/** Refreshes the lists when a listed bot closes by itself. */
export const useAnimatedRemovals = (ids: readonly string[] | undefined) => {
  const isShown = usePageActive();
  // No prompt while another page is open.
  const askForRating = useEffectEvent((id: string) => {
    if (isShown) askForRatingAfter(id);
  });
  useEffect(() => {
    const running = new Set(ids?.filter(isRunning));
    const createListener = (id: string) => () => {
      // A bot can change again after it has closed. `delete` returns true only the first time, so
      // later changes cause neither another refresh nor another prompt.
      if (isRunning(id) || !running.delete(id)) return;
      refreshBots();
      askForRating(id);
    };
    const stops = [...running].map((id) => botOrders.follow(id, createListener(id)));
    return () => {
      for (const stop of stops) stop();
    };
  }, [ids]);
};
