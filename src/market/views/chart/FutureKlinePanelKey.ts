/** The panels that open over a chart. */
export enum FutureKlinePanelKey {
  interval = 'interval',
}
