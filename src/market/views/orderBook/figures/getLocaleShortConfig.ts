export interface ShortUnit {
  /** The smallest number that is counted in the unit. */
  minimum: number;
  suffix: string;
}

const thousands: ShortUnit[] = [
  { minimum: 1e12, suffix: 'T' },
  { minimum: 1e9, suffix: 'B' },
  { minimum: 1e6, suffix: 'M' },
  { minimum: 1e3, suffix: 'K' },
];

const units: Record<string, ShortUnit[]> = {
  'zh-CN': [
    { minimum: 1e12, suffix: '万亿' },
    { minimum: 1e8, suffix: '亿' },
    { minimum: 1e4, suffix: '万' },
  ],
  'zh-TW': [
    { minimum: 1e12, suffix: '萬億' },
    { minimum: 1e8, suffix: '億' },
    { minimum: 1e4, suffix: '萬' },
  ],
};

/** In what a language counts large numbers, the largest unit first. */
export const getLocaleShortConfig = (locale = ''): readonly ShortUnit[] => units[locale] ?? thousands;
