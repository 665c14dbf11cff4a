import Rules from 'intl-pluralrules/plural-rules';

/**
 * For phones, which have none. Those of the package can't read "1,003", for which Arabic and Romanian have a form of their own.
 */
export class PluralRules extends Rules {
  constructor(locales?: string | string[], options?: Intl.PluralRulesOptions) {
    super(locales, Object.assign({ useGrouping: false }, options));
  }
}
