/** Why the app itself closed a socket. It stands in reports only, never in the close frame. */
export enum CloseCode {
  ByReconnect = '1901',
  ByPaused = '1902',
  ByHeartBeat = '1903',
}
