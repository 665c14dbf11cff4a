import { Refusal } from '../../../account/Refusal';
import { type Item, isItem, itemsOf } from '../../../market/wire';
import { readMoney } from '../../money';
import { guard, type Guarded, readGuards } from './futuresGuards';

type What = 'profit' | 'loss';
const kinds: readonly What[] = ['profit', 'loss'];

interface Stop {
  id: string;
  what: What;
  /** How it was set, as the settings for a whole position hold it. */
  side: Item;
  isWhole: boolean;
  status: 'pending' | 'triggered' | 'cancelled';
  time: number;
}

/** A stop as it travels in a list of several: without a record around its settings. */
const toSide = ({ mode, value, trigger_rate, amount, slippage, is_ai_slippage }: Item): Item => ({
  mode,
  amount,
  slippage,
  is_ai_slippage,
  ...(mode === 'simple_trailing'
    ? { trailing: { draw_down: value, trigger_rate } }
    : { details: [{ value }] }),
});
const toFlat = ({ id, what, side: { details, trailing, ...side }, isWhole }: Stop) => {
  const [detail] = itemsOf(details);
  const { draw_down = detail?.value, trigger_rate } = isItem(trailing) ? trailing : {};
  const expected_price = side.mode === 'simple_price' ? draw_down : '0';
  return {
    ...side,
    id,
    conf_type: what,
    value: draw_down,
    trigger_rate,
    expected_price,
    is_from_v2: isWhole,
  };
};

const readPart = (body: Item) => {
  if (!readMoney(body.value) || !readMoney(body.amount)) throw new Refusal(-3003, 'invalid stop');
  return toSide(body);
};

/** What closes a position by itself: a profit and a loss for all of it, and any number for parts. */
export const createPositionStops = (
  about: () => Omit<Guarded, 'close'>,
  close: Guarded['close'],
  settings: unknown,
) => {
  const { desk } = about();
  const stops: Stop[] = [];
  const pending = () => stops.filter(({ status }) => status === 'pending');
  let unguard: (() => void)[] = [];

  const add = (what: What, side: Item, isWhole: boolean) =>
    stops.push({ id: desk.core.createId(), what, side, isWhole, status: 'pending', time: desk.now() });
  const setWhole = (value: unknown) => {
    const wanted = readGuards(value);
    for (const stop of pending()) if (stop.isWhole) stop.status = 'cancelled';
    for (const what of kinds) {
      const side = wanted[what];
      if (isItem(side)) add(what, side, true);
    }
  };
  setWhole(settings);

  const rest = () => {
    for (const stop of unguard) stop();
    unguard = [];
  };
  const watch = () => {
    rest();
    if (!about().book.size()) return;
    unguard = pending().map((stop) => {
      const fire: Guarded['close'] = (what, part) => {
        stop.status = 'triggered';
        close(what, part);
      };
      return guard({ ...about(), close: fire }, { [stop.what]: stop.side });
    });
  };
  const find = (id: unknown): Stop => {
    const stop = pending().find((known) => known.id === id);
    if (!stop) throw new Refusal(-2028, 'this stop has ended');
    return stop;
  };
  const changing = (change: (body: Item) => void) => (body: Item) => {
    change(body);
    watch();
  };

  return {
    watch,
    /** The position is gone. */
    end: () => {
      rest();
      for (const stop of pending()) stop.status = 'cancelled';
    },
    whole: () =>
      Object.fromEntries(pending().flatMap(({ isWhole, what, side }) => (isWhole ? [[what, side]] : []))),
    parts: () => {
      const parts = pending().filter(({ isWhole }) => !isWhole);
      const listOf = (what: What) => parts.filter((stop) => stop.what === what).map(toFlat);
      return { profit_conf_list: listOf('profit'), loss_conf_list: listOf('loss') };
    },
    records: () =>
      stops.toReversed().map((stop) => ({
        ...toFlat(stop),
        status: stop.status,
        create_time: stop.time,
        is_partial: !stop.isWhole,
      })),
    actions: {
      tpsl: changing(({ tpsl, tp_sl_params = tpsl }) => setWhole(tp_sl_params)),
      /** Parts have stops of their own, which are added, changed and called off one by one. */
      add_tpsl: changing((body) =>
        add(body.conf_type === 'profit' ? 'profit' : 'loss', readPart(body), false),
      ),
      edit_tpsl: changing((body) => {
        find(body.id).side = readPart(body);
      }),
      cancel_tpsl: changing((body) => {
        find(body.id).status = 'cancelled';
      }),
    },
  };
};
