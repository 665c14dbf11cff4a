import { useState } from 'react';

/**
 * Remembers on which values the user's edits are based, as polling replaces `latest` in the meantime. In `displayed`, edited fields
 * have their values from before the first edit, or as last saved. All others follow `latest`. Before saving, `changeCard` compares
 * `displayed` with the server's setting, to detect changes by other devices.
 */
export const useDisplayedSetting = <Setting extends object>(latest: Setting) => {
  const [valuesBeforeEdit, setValuesBeforeEdit] = useState<Partial<Setting>>({});
  return {
    displayed: { ...latest, ...valuesBeforeEdit },
    recordEdit: (name: keyof Setting) =>
      setValuesBeforeEdit((previous) => ({ [name]: latest[name], ...previous })),
    recordSaved: (saved: Setting) =>
      setValuesBeforeEdit((previous) => {
        const newValues = { ...previous };
        for (const name in previous) newValues[name] = saved[name];
        return newValues;
      }),
  };
};
