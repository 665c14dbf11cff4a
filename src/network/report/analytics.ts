import { collect } from './collector';

export type EventParams = Record<string, unknown>;

/** Maximum length of a parameter in the analytics service. */
const maxLength = 100;

/** Reports a user event. */
export const report = (name: string, params: EventParams = {}) =>
  collect({ kind: 'event', name, data: params });

/** Called at start. Reports properties of the device and the build, which apply to all later events. */
export const initGoogleAnalytics = (userProperties: EventParams) =>
  collect({ kind: 'event', name: 'user_properties', data: userProperties });

/** Splits a long text into several parameters: `url`, `url_1`, `url_2`. */
export const putLongString = (params: EventParams, name: string, text: string) => {
  for (let index = 0; index === 0 || index * maxLength < text.length; index += 1)
    params[index ? `${name}_${index}` : name] = text.slice(index * maxLength, (index + 1) * maxLength);
};
