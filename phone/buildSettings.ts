import { environmentSecret } from '../sandbox/core/demoAccount';

/** Environment variables for app bundles that run in a JavaScript engine on this computer instead of a phone. */
export const buildSettings = {
  EXPO_PUBLIC_PHONE_STAND_IN: 'true',
  EXPO_PUBLIC_SANDBOX: 'true',
  // Each phone has a sandbox of its own behind this address.
  EXPO_PUBLIC_SERVER_ORIGIN: 'http://exchange.test',
  EXPO_PUBLIC_ENVIRONMENT_SECRET: environmentSecret,
  EXPO_NO_TELEMETRY: '1',
  EXPO_OFFLINE: '1',
  CI: '1',
};
