import gcoord from "gcoord";

interface Point {
  latitude: number;
  longitude: number;
}

/** Where Chinese maps have a place of GPS, and of all other maps: some hundred metres beside. */
export function toChinese({ latitude, longitude }: Point): Point {
  const [east = 0, north = 0] = gcoord.transform([longitude, latitude], gcoord.WGS84, gcoord.GCJ02);
  return { latitude: north, longitude: east };
}

/** The way back has no formula: each turn comes some hundred times nearer, the last ones within a thousandth of a millimetre. */
export function fromChinese(place: Point): Point {
  let { latitude, longitude } = place;
  for (let turn = 0; turn < 5; turn++) {
    const reached = toChinese({ latitude, longitude });
    latitude += place.latitude - reached.latitude;
    longitude += place.longitude - reached.longitude;
  }
  return { latitude, longitude };
}
