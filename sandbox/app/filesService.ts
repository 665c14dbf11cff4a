// Simulates the server with the exchange's public files.

import type { FastifyReply } from 'fastify';
import type { Service } from '../core/service';

/** Release notes by language, with the language codes of the version files. */
const content = {
  en: 'Charts open faster.\nOrders can carry a note.',
  zh_cn: '图表打开更快。',
  zh_hans: '图表打开更快。',
  zh_tw: '圖表開啟更快。',
  zh_hant: '圖表開啟更快。',
};
/** Newer than the app's default build number, which is 1, so that phones offer an update. */
const latestVersion = { version_code: 2, version_name: '1.1.0', isForce: false, content };

const versionFile = (origin: string) => ({
  size: '48 MB',
  checksum: '9f86d081884c7d659a2feaa0c55ad015',
  // By platform, followed by the release channel or the bundle id. "tf_ios" is for test versions.
  android_: { ...latestVersion, url: `${origin}/webHost/download` },
  'ios_app.velkor': { ...latestVersion, url: `${origin}/webHost/download` },
  'tf_ios_app.velkor': { ...latestVersion, url: `${origin}/webHost/download` },
});

/** Languages that users can add to the built-in ones. Each needs a file "texts-LOCALE" in `files`. */
const languages = [{ l10n_locale: 'ko', l10n_name: '한국어' }];
const korean = {
  tabBar_velkor: '홈',
  tabBar_market: '마켓',
  app_setting_settings: '설정',
  setting_language: '언어',
};

/** Exchange rates for one US dollar. */
export const rates = {
  AUD: 1.52,
  BRL: 5.4,
  CAD: 1.39,
  CHF: 0.8,
  CNY: 7.1,
  EUR: 0.86,
  GBP: 0.75,
  IDR: 16_600,
  INR: 88.5,
  JPY: 155.5,
  MYR: 4.13,
  PLN: 3.65,
  RON: 4.38,
  RUB: 79.2,
  TRY: 42.4,
  TWD: 31.2,
  VND: 26_300,
};

const files: Record<string, (origin: string) => unknown> = {
  // The app doesn't use `sepaEntryConfig` and `leveraged_coin_no_limit` at present.
  trade_config: () => ({
    martingale_symbol_supported: ['BTC/USDT', 'ETH/USDT'],
    sepaEntryConfig: false,
    // Users may add the languages of `custom_languages`.
    setting_custom_lang: true,
    leveraged_coin_no_limit: [],
  }),
  // For the other edition of the app.
  'trade_config.dunra': () => ({ martingale_symbol_supported: [], setting_custom_lang: false }),
  // Versions for the dialog at the start. The "manual" files are for the page "About" and its red dot.
  velkor_app_version: versionFile,
  dunra_app_version: versionFile,
  velkor_app_version_manual: versionFile,
  dunra_app_version_manual: versionFile,
  exchange_rates: () => ({ rates }),
  custom_languages: () => languages,
  'texts-ko': () => korean,
};

/** Public files for the exchange's apps. */
export const filesService: Service = {
  hosts: ['feedImageHost'],
  register: (app) => {
    app.get<{ Params: { name: string } }>('/common_s3_file/:name.json', (request, reply: FastifyReply) => {
      const { name } = request.params;
      const file = Object.hasOwn(files, name) ? files[name] : undefined;
      if (!file) return reply.code(404).send({ message: 'There is no such file' });
      return reply.send(file(`${request.protocol}://${request.host}`));
    });
    // Corrected texts for a version of the app, by language. There are none yet.
    app.get('/common_s3_file/translations/:version/:locale.json', () => ({ updateAt: 0, message: {} }));
  },
};
