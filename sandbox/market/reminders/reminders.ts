// Simulates price alerts.

import { oncePerWorld } from '../../core/oncePerWorld';
import type { Stop } from '../../exchange/events';
import { exchangeOf } from '../../exchange/exchange';
import type { Pair } from '../pairs';

export interface NewReminder {
  base: string;
  quote: string;
  /** Last price of the pair, or its change within a day. */
  type: 'price_above' | 'price_below' | 'rise' | 'fall';
  /** Price, or a percentage without a sign: "5" is -5% for `fall`. */
  value: string;
  /** Fires every time the level is reached, not only once. */
  repeat: boolean;
}

interface Reminder extends NewReminder {
  id: string;
  created_at: number;
}

interface FiredReminder extends Pick<Reminder, 'base' | 'quote' | 'type' | 'value'> {
  id: string;
  userId: string;
  time: number;
}

/** Milliseconds between the checks of price changes within a day, which can't be watched like prices. */
const checkInterval = 600_000;

/** Active price reminders of all users, and those that have fired. */
export const remindersOf = oncePerWorld((world) => {
  const { market } = world;
  const activeReminders = new Map<string, { userId: string; reminder: Reminder; stop: Stop }>();
  const firedReminders: FiredReminder[] = [];
  let lastId = 0;

  /** Calls `act` when the market reaches the reminder's level, or with `isLeaving`, when it returns to the other side. */
  const watchLevel = (pair: Pair, { type, value }: Reminder, isLeaving: boolean, act: () => void): Stop => {
    const { events } = exchangeOf(world);
    const isAbove = type === 'price_above' || type === 'rise';
    const [reachedSide, otherSide] = isAbove ? (['above', 'below'] as const) : (['below', 'above'] as const);
    const side = isLeaving ? otherSide : reachedSide;
    if (type === 'price_above' || type === 'price_below')
      return events.atPrice({ pair, kind: 'last' }, side, Number(value), act);
    // Changes of the market are fractions, values of reminders percentages.
    const level = (isAbove ? 1 : -1) * (Number(value) / 100);
    let stop: Stop;
    const check = () => {
      const { change } = market.ticker(pair, events.now());
      if (side === 'above' ? change >= level : change <= level) act();
      else stop = events.at(events.now() + checkInterval, check);
    };
    stop = events.at(events.now(), check);
    return () => stop();
  };

  const activate = (userId: string, pair: Pair, reminder: Reminder) => {
    const store = (stop: Stop) => activeReminders.set(reminder.id, { userId, reminder, stop });
    const fire = () => {
      const { base, quote, type, value, id } = reminder;
      const time = exchangeOf(world).events.now();
      firedReminders.push({ id: `${id}-${firedReminders.length}`, userId, time, base, quote, type, value });
      // Fires again only after the market has returned from the level.
      if (reminder.repeat) store(watchLevel(pair, reminder, true, () => activate(userId, pair, reminder)));
      else activeReminders.delete(id);
    };
    store(watchLevel(pair, reminder, false, fire));
  };

  return {
    /** The newest first. */
    of: (userId: string) =>
      [...activeReminders.values()]
        .flatMap((entry) => (entry.userId === userId ? [entry.reminder] : []))
        .toSorted((a, b) => Number(b.id) - Number(a.id)),
    firedOf: (userId: string) => firedReminders.filter((entry) => entry.userId === userId),
    set: (userId: string, pair: Pair, newReminder: NewReminder): Reminder => {
      lastId += 1;
      const reminder = { ...newReminder, id: String(lastId), created_at: world.clock.now() };
      activate(userId, pair, reminder);
      return reminder;
    },
    /** Returns whether the reminder existed. */
    remove: (userId: string, id: string): boolean => {
      const entry = activeReminders.get(id);
      if (entry?.userId !== userId) return false;
      entry.stop();
      return activeReminders.delete(id);
    },
  };
});
