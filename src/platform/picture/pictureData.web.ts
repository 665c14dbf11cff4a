/** Returns a rendered picture as Base64. */
export const pictureData = async (address: string): Promise<string> =>
  address.slice(address.indexOf(',') + 1);
