interface AppLink {
  /** The host whose links open the app. */
  origin: string;
  /** Opened if the app isn't installed. */
  url: string;
  /** Page of the app, opened with `params`. */
  page: string;
  params?: object;
  /** Invitation code of the user who shares the link. */
  referral?: string;
  /** Earlier versions of the app can't open the page. */
  minVersion?: string | number;
  [field: string]: unknown;
}

/** Creates a link that opens a page of the app, or a web page if the app isn't installed. */
export const buildVelkorLink = ({ origin, ...fields }: AppLink): string => {
  const link = new URL(origin);
  for (const [name, value] of Object.entries(fields))
    if (value !== undefined && value !== null)
      link.searchParams.set(name, typeof value === 'object' ? JSON.stringify(value) : String(value));
  return link.href;
};
