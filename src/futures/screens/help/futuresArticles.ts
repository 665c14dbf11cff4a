import { useLocale } from '@/base/texts/translate';
import { parseStored } from '@/network/store/json';
import { isRecord } from '@/network/values';

/** Keys of the articles in `EXPO_PUBLIC_FUTURES_HELP`. */
const sections = [
  { links: ['liquidation', 'funding'], more: 'tutorials' },
  { links: ['exits', 'grid'] },
  { links: ['exitPrices', 'makers'] },
] as const;
type Article = (typeof sections)[number]['links'][number] | 'tutorials';

interface Titles extends Record<Article, string> {
  /** In the order of `sections` above. */
  sections: readonly [string, string, string];
}

/** Titles for the only languages in which the articles exist. */
const titles: Record<'en' | 'zh-CN' | 'zh-TW', Titles> = {
  en: {
    sections: ['Concepts', 'Features', 'FAQ'],
    liquidation: 'Liquidation',
    funding: 'Funding Fee',
    tutorials: 'View More',
    exits: "Beginner's Guide to TP/SL",
    grid: 'Grid Buy/Sell',
    exitPrices: 'How to Choose “Last Price” or “Mark Price” for TP/SL?',
    makers: 'What are Makers and Takers?',
  },
  'zh-CN': {
    sections: ['概念', '功能', '常见问题'],
    liquidation: '强平',
    funding: '资金费用',
    tutorials: '查看更多',
    exits: '止盈止损新手指南',
    grid: '网格买卖',
    exitPrices: '止盈止损如何选择“最新价格”或“标记价格”？',
    makers: '什么是挂单方和吃单方？',
  },
  'zh-TW': {
    sections: ['概念', '功能', '常見問題'],
    liquidation: '強制平倉',
    funding: '資金費用',
    tutorials: '查看更多',
    exits: '止盈止損新手指南',
    grid: '網格買賣',
    exitPrices: '止盈止損如何選擇「最新價格」或「標記價格」？',
    makers: '什麼是掛單方和吃單方？',
  },
};

interface Link {
  title: string;
  url: string;
}
export interface FaqSection {
  title: string;
  items: Link[];
  /** Link to further articles. */
  more?: Link;
}

/** Parses a setting such as `{ "liquidation": { "en": "https://…", "zh-CN": "https://…" } }`. */
const readAddresses = () => {
  const stored: unknown = parseStored(process.env.EXPO_PUBLIC_FUTURES_HELP ?? '');
  return isRecord(stored) ? stored : {};
};

const languageOf = (locale: string) => (locale === 'zh-CN' || locale === 'zh-TW' ? locale : 'en');

const addressOf = (article: Article, locale: string): string | undefined => {
  const { [article]: byLanguage } = readAddresses();
  const url = isRecord(byLanguage) ? (byLanguage[languageOf(locale)] ?? byLanguage.en) : undefined;
  return typeof url === 'string' ? url : undefined;
};

/** Articles in the user's language or in English. Articles without an address are left out. */
export const futuresArticles = (locale: string): FaqSection[] => {
  const texts = titles[languageOf(locale)];
  const linkOf = (article: Article): Link[] => {
    const url = addressOf(article, locale);
    return url ? [{ title: texts[article], url }] : [];
  };
  return sections
    .map((section, index) => ({
      title: texts.sections[index] ?? '',
      items: section.links.flatMap(linkOf),
      more: 'more' in section ? linkOf(section.more)[0] : undefined,
    }))
    .filter(({ items, more }) => items.length > 0 || more);
};

export const useFuturesFAQConfig = () => futuresArticles(useLocale());

/** Address of an article; undefined if the build has none. */
export const useFuturesArticle = (article: Article) => addressOf(article, useLocale());
