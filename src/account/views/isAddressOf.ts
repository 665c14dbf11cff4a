const withoutQuery = (address: string) => {
  try {
    const { origin, pathname } = new URL(address);
    return origin + pathname;
  } catch {
    return undefined;
  }
};

/** Whether an address belongs to the page, ignoring the query. Recognises the redirect after an external sign-in. */
export const isAddressOf = (address: string, page: string): boolean => {
  const addressWithoutQuery = withoutQuery(address);
  return addressWithoutQuery !== undefined && addressWithoutQuery === withoutQuery(page);
};
