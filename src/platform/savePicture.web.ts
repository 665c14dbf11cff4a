/** Hands a picture to the user, as a download. */
export const savePicture = async (address: string): Promise<boolean> => {
  const link = document.createElement('a');
  link.href = address;
  link.download = 'velkor.jpg';
  link.click();
  return true;
};
