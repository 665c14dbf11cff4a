/** Reasons why the app has closed a socket. Used in reports, not in close frames. */
export enum CloseCode {
  ByReconnect = '1901',
  ByPaused = '1902',
  ByHeartBeat = '1903',
}
