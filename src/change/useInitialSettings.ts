import { useState } from 'react';

/**
 * For forms: returns a record with its current values, but with the settings that it had when the form opened. Changes compare
 * these with the latest ones, so that nothing is sent if another device has changed them. `settingsOf`: see `live` in
 * `network/answer/fields`.
 */
export const useInitialSettings = <Value extends object>(
  record: Value,
  settingsOf: (record: Value) => object,
): Value => {
  const [initial] = useState(record);
  return { ...record, ...settingsOf(initial) };
};
