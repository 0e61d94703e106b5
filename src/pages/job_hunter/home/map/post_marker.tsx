import { observer } from "mobx-react-lite";
import { useState } from "react";
import { asset } from "@/assets";
import type { PostInfoModel } from "@/model/post_info_model";
import { salaryOf } from "@/widgets/posts/post_texts";

/** Its ends keep their shape, however long the label is. */
const LABEL = `url("${asset("assets/images/icon_map_marker_bg.png")}") 0 30 fill / 0 calc(30 * var(--spacing))`;
const SMALL = "?x-oss-process=image/resize,w_100/quality,q_50";

interface Props {
  post: PostInfoModel;
  isSelected: boolean;
  /** How far the logo steps down to make room for the label of the selected post. */
  aside: number;
}

/** A post on the map: its company's logo, or a labelled pin while it is selected. */
export const PostMarker = observer(({ post, isSelected, aside }: Props) =>
  isSelected ? (
    <div className="pointer-events-none flex animate-rise flex-col items-center">
      {/* The pin stands left of the label's middle. The pay is told whole, the name as far as there is room. What is red takes taps. */}
      <div
        className="relative flex h-50 max-w-190 min-w-150 translate-x-17 justify-center gap-4 px-12 text-14 leading-48 whitespace-nowrap text-white before:pointer-events-auto before:absolute before:inset-x-4 before:top-5 before:bottom-7 before:rounded-full"
        style={{ borderImage: LABEL }}
      >
        <span className="truncate">{post.corporationName}</span>
        {salaryOf(post)}
      </div>
      <img
        src={asset("assets/images/location.svg")}
        alt=""
        className="pointer-events-auto -mt-2 h-25 w-15 object-contain object-bottom"
      />
    </div>
  ) : (
    <div className="transition-transform duration-250" style={{ transform: `translateY(${aside}px)` }}>
      <CompanyMark logo={post.logo} name={post.corporationName} />
    </div>
  ),
);

const CompanyMark = ({ logo, name }: { logo: string | null; name: string | null }) => {
  const [hasFailed, setFailed] = useState(false);
  return logo && !hasFailed ? (
    <img
      src={logo + SMALL}
      alt={name ?? ""}
      draggable={false}
      className="size-40 rounded-full border border-brand bg-white object-cover"
      onError={() => setFailed(true)}
    />
  ) : (
    // Small to the eye, not to the thumb.
    <span className="block px-10 pt-20">
      <img src={asset("assets/images/icon_map_marker.png")} alt={name ?? ""} draggable={false} className="size-20" />
    </span>
  );
};
