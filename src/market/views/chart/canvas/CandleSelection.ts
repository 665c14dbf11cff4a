import type { Chart, Crosshair, KLineData } from 'klinecharts';
import type { Candle } from '@/market/chart/candles/Candle';
import { isRecord } from '@/network/values';
import { longTap } from './allowPageScroll';
import type { SelectedCandle } from './chartMessages';
import { type IndicatorPanes, mainPane } from './IndicatorPanes';

/** Maximum movement of a tap in pixels. */
const maxTapMovement = 10;

const toCandle = ({ timestamp, open, high, low, close, volume }: KLineData): Candle => ({
  time: timestamp,
  open,
  high,
  low,
  close,
  volume,
});

const xOf = (cross: unknown) => (isRecord(cross) && typeof cross.x === 'number' ? cross.x : undefined);

/** Selects the candle at the crosshair, which follows the mouse, and appears after a tap. */
export class CandleSelection {
  private selectedTime?: number;
  /** Whether the crosshair is visible, also if it selects no candle. */
  private hasCross = false;

  constructor(
    private readonly chart: Chart,
    private readonly host: HTMLElement,
    private readonly panes: IndicatorPanes,
    /** Called with `undefined` when the selection ends. */
    private readonly onSelect: (selected: SelectedCandle | undefined) => void,
  ) {
    chart.subscribeAction('onCrosshairChange', (cross) => this.select(xOf(cross)));
    // The library has no event for hiding the crosshair.
    host.addEventListener('mouseleave', () => this.clear());
    host.addEventListener('touchstart', (event) => this.handleTouch(event), { passive: true, capture: true });
  }

  clear() {
    this.select(undefined);
  }

  /** Selects the candle at a horizontal position. */
  private select(x: number | undefined) {
    this.hasCross = x !== undefined;
    const bar = x === undefined ? undefined : this.barAt(x);
    if (bar?.timestamp === this.selectedTime) return;
    this.selectedTime = bar?.timestamp;
    const isAtLeft = (x ?? 0) < this.host.clientWidth / 2;
    this.onSelect(bar && { candle: toCandle(bar), isAtLeft });
  }

  private barAt(x: number): KLineData | undefined {
    const converted = this.chart.convertFromPixel([{ x }], { paneId: mainPane });
    const [point] = Array.isArray(converted) ? converted : [];
    return point?.dataIndex === undefined ? undefined : this.chart.getDataList()[point.dataIndex];
  }

  /** Moves the crosshair, or hides it if `cross` is undefined. */
  private setCross(cross: Crosshair | undefined) {
    // The library accepts `undefined`, although its types don't allow it.
    this.chart.executeAction('onCrosshairChange', cross as Crosshair);
    this.select(cross?.x);
  }

  private hideCross() {
    this.setCross(undefined);
  }

  /**
   * A tap shows the crosshair, and the next one hides it, wherever it is. The library alone would only hide it if the second tap is
   * far from the first one, and otherwise move it there.
   */
  private handleTouch({ touches: [finger], timeStamp }: TouchEvent) {
    const wasVisible = this.hasCross;
    // Any touch hides the crosshair. Whether it was a tap, which may show it again, is known when the finger is lifted.
    this.hideCross();
    if (!finger) return;
    const end = ({ changedTouches: [lifted], timeStamp: endedAt }: TouchEvent) => {
      if (!lifted) return;
      const distance = Math.hypot(lifted.clientX - finger.clientX, lifted.clientY - finger.clientY);
      const isTap = distance < maxTapMovement && endedAt - timeStamp < longTap;
      if (!isTap) return;
      // The library has handled the tap already. It may have shown the crosshair again, or left it hidden at the first tap.
      if (wasVisible) this.hideCross();
      else if (!this.hasCross) this.setCross(this.crossAt(finger));
    };
    // Added at the same element as the library's own listener, so that it runs afterwards.
    this.host.ownerDocument.addEventListener('touchend', end, { once: true, passive: true });
  }

  /** Crosshair for a touch. Undefined on the axes. */
  private crossAt({ clientX, clientY }: Touch): Crosshair | undefined {
    const { left, top } = this.host.getBoundingClientRect();
    const [x, y] = [clientX - left, clientY - top];
    for (const paneId of this.panes.paneIds) {
      const area = this.chart.getSize(paneId, 'main');
      if (!area || x >= area.left + area.width) continue;
      if (y >= area.top && y < area.top + area.height) return { x: x - area.left, y: y - area.top, paneId };
    }
    return undefined;
  }
}
