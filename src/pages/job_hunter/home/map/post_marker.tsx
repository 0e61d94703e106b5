import { observer } from "mobx-react-lite";
import { useState } from "react";
import { asset } from "@/assets";
import type { PostInfoModel } from "@/model/post_info_model";
import { salaryOf } from "@/widgets/posts/post_texts";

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
    <div className="flex animate-rise flex-col items-center">
      {/* The pin stands left of the label's middle. */}
      <div
        className="h-50 w-150 translate-x-17 truncate bg-size-[100%_100%] px-12 text-center text-14 leading-48 text-white"
        style={{ backgroundImage: `url("${asset("assets/images/icon_map_marker_bg.png")}")` }}
      >
        {`${post.corporationName ?? ""} ${salaryOf(post)}`}
      </div>
      <img src={asset("assets/images/location.svg")} alt="" className="-mt-2 h-25 w-15 object-contain object-bottom" />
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
