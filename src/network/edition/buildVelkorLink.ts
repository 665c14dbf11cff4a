interface AppLink {
  /** The host whose links open the app. */
  origin: string;
  /** What opens where the app is not installed. */
  url: string;
  /** The page of the app that opens, and what it is opened with. */
  page: string;
  params?: object;
  referral?: string;
  minVersion?: string | number;
  [further: string]: unknown;
}

/** A link that opens a page of the app, or a web page where there is no app. */
export const buildVelkorLink = ({ origin, ...fields }: AppLink): string => {
  const link = new URL(origin);
  for (const [name, value] of Object.entries(fields))
    if (value !== undefined && value !== null)
      link.searchParams.set(name, typeof value === 'object' ? JSON.stringify(value) : String(value));
  return link.href;
};
