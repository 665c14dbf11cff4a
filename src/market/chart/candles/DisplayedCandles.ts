import type { Candle, KlineData } from './Candle';

/** The chart on screen. It merges new data into what it shows. */
export interface KlineView {
  update: (data: KlineData) => void;
  clearData: () => void;
  /** Updates the newest candle, or adds the next one. */
  push: (candle: Candle) => void;
}

/** Up to this number, candles are pushed one by one, which keeps the chart's scroll position. */
const maxPushedCandles = 5;

/** Passes candles to the chart on screen, if there is one. */
export class DisplayedCandles {
  private view?: KlineView;
  /** Start time of the newest displayed candle. After a gap, live candles are displayed, but not part of the loaded ones. */
  private newestTime = 0;

  /** Sets or replaces the view, and fills it with the candles loaded so far. */
  setView(view: KlineView | undefined, loaded: KlineData | undefined) {
    this.view = view;
    if (!view || !loaded) return;
    view.clearData();
    this.show(loaded);
  }

  clear() {
    this.view?.clearData();
  }

  show(loaded: KlineData) {
    this.newestTime = loaded.data.at(-1)?.time ?? 0;
    this.view?.update(loaded);
  }

  addOlder(page: KlineData) {
    this.view?.update(page);
  }

  /** Adds the newest candles. `loaded` contains them and all others. */
  addNewest(candles: readonly Candle[], loaded: KlineData) {
    const canPushAll = candles.length <= maxPushedCandles && candles.every((candle) => this.canPush(candle));
    if (canPushAll) for (const candle of candles) this.push(candle);
    else this.show(loaded);
  }

  /** Views can't add candles before the newest one. */
  canPush({ time }: Candle) {
    return time >= this.newestTime;
  }

  push(candle: Candle) {
    this.newestTime = candle.time;
    this.view?.push(candle);
  }
}
