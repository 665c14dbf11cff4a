/** What a passkey is good for, in pictures. */
export enum AdvantageIcon {
  Lock,
  Devices,
  Shield,
}
