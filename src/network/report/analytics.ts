import { collect } from './collector';

export type EventParams = Record<string, unknown>;

/** The longest value that the analytics service keeps of one parameter. */
const longest = 100;

/** One event of what a user does. */
export const report = (name: string, params: EventParams = {}) =>
  collect({ kind: 'event', name, data: params });

/** Tells the analytics service whose events it gets from now on. */
export const initGoogleAnalytics = (userProperties: EventParams) =>
  collect({ kind: 'event', name: 'user_properties', data: userProperties });

/** Puts a long text into parameters in pieces that the service keeps whole: `url`, `url_1`, `url_2`. */
export const putLongString = (params: EventParams, name: string, text: string) => {
  for (let index = 0; index === 0 || index * longest < text.length; index += 1)
    params[index ? `${name}_${index}` : name] = text.slice(index * longest, (index + 1) * longest);
};
