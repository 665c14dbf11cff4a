import Rules from 'intl-pluralrules/plural-rules';

/**
 * Polyfill for phones. Disables grouping, as the package can't parse "1,003", which has a special form in Arabic and Romanian.
 */
export class PluralRules extends Rules {
  constructor(locales?: string | string[], options?: Intl.PluralRulesOptions) {
    super(locales, Object.assign({ useGrouping: false }, options));
  }
}
